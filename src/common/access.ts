import { toast } from '@/shell/feedback'
import { useUserStore } from '@/store/modules/user'

/** Whether the user may do what the access code stands for; `tell` says so where not. */
export function btn_access(code?: string, tell = false) {
  const user = useUserStore()
  const allowed = !code || !!user.userInfo.is_super || user.userAccess.has(code)
  if (!allowed && tell) void toast('无操作权限')
  return allowed
}
