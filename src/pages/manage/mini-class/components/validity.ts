/** Whether an enrolment ends. The service's codes are the number 0 and the text "1". */
export const ValidityType = { unlimited: 0, limited: '1' } as const

/** The fields of a form that say until when an enrolment holds. */
export interface Validity {
  validity_type: (typeof ValidityType)[keyof typeof ValidityType]
  /** The last day. It stays in the form when "不限制" is chosen after it. */
  validity: string
}

export const unlimitedValidity: Validity = { validity_type: ValidityType.unlimited, validity: '' }

/** The last day as it is sent: 0 without an end. */
export const lastDayOf = ({ validity_type, validity }: Validity): string | 0 =>
  validity_type === ValidityType.limited ? validity : 0
