import type { SystemInfo } from '@/records/system'

/** One more owner every two and a half days. */
const OWNER_INTERVAL = 220181107

/** The place in line of the next owner, as the registration tells it. */
export function ownerCount(systemInfo: Pick<SystemInfo, 'apply_number'> | undefined, now: number) {
  if (!systemInfo) return 28000
  return parseInt(String(systemInfo.apply_number)) + Math.floor(now / OWNER_INTERVAL) || 63613
}
