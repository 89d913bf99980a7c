import type { EmploymentTerms, Staff } from './staff'

/** What became of the user's own application to join a brand. */
export interface JoinResult {
  id: number
  /** 1 approved, 2 refused, anything else: under review. */
  audit_status: number
  /** Why it was refused. */
  audit_notice: string
  app: { name: string; logo: string }
}

/** Somebody who wants to join a brand as staff. */
export interface JoinRequest extends Pick<
  Staff,
  'id' | 'appid' | 'account_id' | 'real_name' | 'area_code' | 'phone' | 'sex' | 'birthday' | 'avatar' | 'cover'
> {
  /** 0 under review, 1 approved, 2 refused. */
  audit_status: 0 | 1 | 2
  /** Why it was refused. */
  audit_notice: string
  create_time: string
}

/** What a brand decides about a request. */
export interface JoinDecision extends Pick<Staff, 'is_group' | 'is_private'> {
  audit_status: 1 | 2
  audit_notice: string
  employee: EmploymentTerms[]
}
