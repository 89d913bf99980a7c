// What the app uses, and iPhones before iOS 16 lack.
AbortSignal.timeout ??= (time) => {
  const controller = new AbortController()
  setTimeout(() => controller.abort(new DOMException('The operation timed out.', 'TimeoutError')), time)
  return controller.signal
}
