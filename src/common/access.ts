import { storeToRefs } from 'pinia'
import { toast } from '@/shell/feedback'
import { useUserStore } from '@/store/modules/user'

/**
 * Why the user may not do what the access code stands for; nothing when they may.
 * Until the rights at this venue are known nothing is offered, and nothing is called forbidden.
 */
export function refusal(code?: string, text = '无操作权限') {
  const user = useUserStore()
  if (!code || user.userInfo.is_super || user.userAccess.has(code)) return
  return user.status === 'ready' ? text : '正在获取权限，请稍后再试'
}

/** Whether the user may do what the access code stands for; `tell` says so where not, in words of its own if it is a text. */
export function btn_access(code?: string, tell: boolean | string = false) {
  const reason = refusal(code, typeof tell === 'string' ? tell : undefined)
  if (reason && tell) {
    const user = useUserStore()
    if (user.status === 'failed') void user.getUserInfo()
    void toast(reason)
  }
  return !reason
}

/** For `<heye-record-view>`: a menu shows once it is known who the user is and what they may do. */
export function useRights() {
  const user = useUserStore()
  return { status: storeToRefs(user).status, reload: user.getUserInfo }
}
