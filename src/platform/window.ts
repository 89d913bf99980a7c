import { isPhone } from './native'

/** Sets what the phone draws around a page: the status bar's text, and what the keyboard does to the page. */
export async function dressWindow({ barText, keyboard }: { barText?: 'white'; keyboard?: 'resize' | 'pan' }) {
  if (!isPhone()) return
  const [{ StatusBar, Style }, { Keyboard, KeyboardResize }] = await Promise.all([
    import('@capacitor/status-bar'),
    import('@capacitor/keyboard'),
  ])
  await StatusBar.setStyle({ style: barText === 'white' ? Style.Dark : Style.Light })
  // Android phones know no other way than to shrink the page.
  await Keyboard.setResizeMode({ mode: keyboard === 'pan' ? KeyboardResize.None : KeyboardResize.Native }).catch(() => {})
}
