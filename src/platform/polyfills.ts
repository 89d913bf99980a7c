// iPhones before iOS 16 lack this.
AbortSignal.timeout ??= (time) => {
  const controller = new AbortController()
  setTimeout(() => controller.abort(new DOMException('The operation timed out.', 'TimeoutError')), time)
  return controller.signal
}
