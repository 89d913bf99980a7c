import { registerPlugin } from '@capacitor/core'

/** Phone plug-ins without a part for the browser. Import this file only on a phone. */
export const FileViewer = registerPlugin<{
  openDocumentFromLocalPath(options: { path: string }): Promise<void>
}>('FileViewer')

/** The chat app: `authorize` gives a code for the service, `pay` takes what the service has given for the payment. */
export const ChatAccount = registerPlugin<{
  authorize(): Promise<{ code: string }>
  pay(payment: { order: string }): Promise<void>
  openMiniProgram(program: { id: string; type: 0; path: string; webUrl: string }): Promise<void>
}>('ChatAccount')

export const Media = registerPlugin<{
  getAlbumsPath(): Promise<{ path: string }>
  createAlbum(options: { name: string }): Promise<void>
  savePhoto(options: { path: string; albumIdentifier?: string }): Promise<unknown>
}>('Media')

export const Contacts = registerPlugin<{
  getContacts(options: { projection: { name: true; phones: true } }): Promise<{
    contacts: { name?: { display: string | null }; phones?: { number: string | null }[] }[]
  }>
}>('Contacts')

export const NativeSettings = registerPlugin<{
  open(options: { optionAndroid: 'application_details'; optionIOS: 'app' }): Promise<unknown>
}>('NativeSettings')
