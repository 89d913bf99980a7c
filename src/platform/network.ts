import { isPhone } from './native'

/** Settles when there is a network, at once or later. */
export async function whenOnline(): Promise<void> {
  if (!isPhone()) {
    if (!navigator.onLine) await new Promise((resolve) => addEventListener('online', resolve, { once: true }))
    return
  }
  const { Network } = await import('@capacitor/network')
  await new Promise<void>((resolve) => {
    const listening = Network.addListener('networkStatusChange', settle)
    void Network.getStatus().then(settle)

    function settle({ connected }: { connected: boolean }) {
      if (!connected) return
      resolve()
      void listening.then((listener) => listener.remove())
    }
  })
}
