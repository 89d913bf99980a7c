/** A rule of a form: an offer ends later than it starts. Times of a form are compared to the minute. */
export const endsAfter = (start: () => string, message = '结束时间应晚于开始时间') => ({
  validator: (end: string) => !end || !start() || end.slice(0, 16) > start().slice(0, 16),
  message,
})
