/** What became of the user's own application to join a brand. */
export interface JoinResult {
  id: number
  /** 1 approved, 2 refused, anything else: under review. */
  audit_status: number
  /** Why it was refused. */
  audit_notice: string
  app: { name: string; logo: string }
}
