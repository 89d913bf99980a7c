/** The service refused: `msg` is its text for the user, which the request layer has shown unless the caller hid it. */
export class ServiceError<Data = unknown> extends Error {
  /** Its text stands on the page: no toast needs to repeat it. */
  isShown = false
  constructor(
    readonly status: number,
    readonly msg: string,
    readonly data?: Data,
  ) {
    super(msg)
  }
}

/** No usable answer: offline, timed out, or something other than the service replied. */
export class TransportError extends Error {}

/** The call was not sent for want of a venue, or nobody waits for it any more: it was abandoned, or the user has logged out. */
export class DroppedCall extends Error {}

/**
 * The service's own words when it refused: a missing right, a deleted record. Nothing for other failures.
 * Whoever asks for them shows them in place of what could not be read.
 */
export function refusalText(error: unknown) {
  if (!(error instanceof ServiceError)) return ''
  error.isShown = true
  return error.msg
}

/** Failures that the user has already been told about, or that need no telling. */
export const isSettled = (error: unknown) =>
  error instanceof ServiceError || error instanceof TransportError || error instanceof DroppedCall
