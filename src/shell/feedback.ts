import { showLoadingToast, showToast, closeToast, type ToastOptions } from 'vant/es/toast'
import 'vant/es/toast/style/index'
import { shallowReactive, shallowRef } from 'vue'
import { DroppedCall, ServiceError, TransportError } from '@/common/request/errors'
import { PhoneError } from '@/platform/native'
import { restTaps } from './taps'

/** What the user is asked, and how the buttons read. */
export interface Question {
  title?: string
  content: string
  showCancel?: boolean
  confirmText?: string
  cancelText?: string
  /** What is confirmed deletes something. */
  danger?: boolean
  /** What it asks about has gone meanwhile: the question goes, too, with a no. */
  isMoot?: () => boolean
}

/** How a question ended. Whoever went on while its action ran gets a late yes, and may be reading the next question by then. */
export type Outcome = boolean | 'late'

/** A question on the screen. `action` runs on confirm: the dialog stays busy meanwhile, and open when it fails. */
export interface Asked extends Question {
  readonly key: symbol
  action?: () => unknown
  /** The user has answered, or has gone on while the action runs: then its outcome is the answer. */
  settle: (outcome: Outcome | Promise<Outcome>) => void
  /** The dialog has left the screen. */
  leave: () => void
}

export interface Choice {
  actions: { name: string; disabled?: boolean; subname?: string; color?: string }[]
  settle: (index: number | undefined) => void
}

/** Drawn by FeedbackLayer, which loads with the first question. */
export const questions = shallowReactive<Asked[]>([])
export const choice = shallowRef<Choice>()
/** What the user is being asked, as text. */
const unanswered = new Set<string>()

/** Only one toast shows at a time; the one that it replaces is over. */
let over: () => void = () => {}

function show(options: ToastOptions): Promise<void> {
  over()
  return new Promise((resolve) => {
    over = resolve
    // Read out at once by a screen reader.
    const look = { role: 'alert', position: 'bottom', className: 'ui-note', wordBreak: 'break-word' } as const
    showToast({ duration: 1500, ...look, ...options, onClose: resolve })
  })
}

/** Tells something in passing. Settles when the toast has gone. */
export const toast = Object.assign((message: string) => show({ message }), {
  success: (message: string) => show({ message, type: 'success', duration: 1000 }),
  fail: (message: string) => show({ message, type: 'fail', duration: 2000 }),
})

/** Takes away the sign that covers the screen. */
let uncover: () => void = () => {}

/**
 * Covers the screen until the function that it gives back is called, whose `say` changes the words meanwhile. Without
 * `forbidClick` it only shows.
 */
export function loading(message = '加载中', forbidClick = true) {
  over()
  let isOpen = true
  over = () => void (isOpen = false)
  const close = () => {
    if (isOpen) closeToast()
    isOpen = false
  }
  uncover = close
  const sign = showLoadingToast({ message, duration: 0, forbidClick })
  const end = () => {
    close()
    restTaps()
  }
  return Object.assign(end, { say: (words: string) => void (isOpen && (sign.message = words)) })
}

/**
 * Tells why a call, or the phone, has failed. Faults of the app itself are thrown on, to be reported.
 * `outcome` says what has not been done, below the service's reason if it gives one.
 */
export async function tellFailure(error: unknown, outcome = '') {
  if (error instanceof PhoneError) return toast.fail(error.message)
  if (error instanceof TransportError) return toast.fail(outcome || '网络异常，请稍后重试')
  if (error instanceof ServiceError) {
    if (await error.isMet) return
    if (outcome) return toast.fail(`${error.msg}\n${outcome}`.trim())
    return toast(error.msg || '操作没有成功，请稍后重试')
  }
  if (!(error instanceof DroppedCall)) throw error
}

/** Runs what a tap sends, and tells whether it went through, or why not. An action that gives false has not gone through. */
export async function attempt(action: (() => unknown) | undefined, outcome?: string) {
  try {
    return (await action?.()) !== false
  } catch (error) {
    void tellFailure(error, outcome)
    return false
  }
}

/**
 * Asks before something happens. With an action the dialog stays open and busy until the action ends,
 * and stays open when it is refused, so that the user can try again or cancel.
 */
export function confirm(question: string | Question): Promise<boolean>
export function confirm(question: string | Question, action: () => unknown): Promise<Outcome>
export function confirm(question: string | Question, action?: () => unknown) {
  const { title, content, ...words }: Question = typeof question === 'string' ? { content: question } : question
  const text = `${title}: ${content}`
  // A second, impatient tap doesn't ask the same again.
  if (unanswered.has(text)) return Promise.resolve(false)
  unanswered.add(text)
  // A question must be read and answered, whatever goes on.
  uncover()

  return new Promise<Outcome>((resolve) => {
    const asked: Asked = {
      key: Symbol(),
      showCancel: true,
      title,
      content,
      ...words,
      action,
      settle(outcome) {
        unanswered.delete(text)
        resolve(outcome)
      },
      leave: () => void questions.splice(questions.indexOf(asked), 1),
    }
    questions.push(asked)
  })
}

/** What was sent before the user went on has worked. */
export const DONE_EARLIER = '上次提交已成功'

/** Some titles name whom or what it is about; others only ask. */
const nameIn = (title = '') => (/[?？]$/.test(title) ? '' : title)

/** A refusal that comes late names what it is about, too. */
export const lateRefusal = (error: unknown, title?: string) =>
  error instanceof ServiceError && !error.isMet
    ? new ServiceError(error.status, `${nameIn(title) || '上次提交没有成功'}：${error.msg}`, error.data)
    : error

/** Tells that what was asked about is done. A late one names what it was. */
export function doneWords(outcome: Outcome, words: string, title?: string) {
  if (outcome !== 'late') return words
  return nameIn(title) ? `${nameIn(title)} ${words}` : DONE_EARLIER
}

/** Tells something that must be read: a dialog with one button. */
export const tell = (content: string, title?: string) => confirm({ title, content, showCancel: false, confirmText: '我知道了' })

/** The phone's action sheet: the index of what was picked, nothing when cancelled. The one at `present` is marked. */
export function choose(actions: readonly (string | Choice['actions'][number])[], present?: number) {
  choice.value?.settle(undefined)
  return new Promise<number | undefined>((resolve) => {
    choice.value = {
      actions: actions.map((action, index) => ({
        ...(index === present && { color: 'var(--primary-dark)' }),
        ...(typeof action === 'string' ? { name: action } : action),
      })),
      settle(index) {
        choice.value = undefined
        resolve(index)
      },
    }
  })
}

/** The same for records: the one that was picked. */
export async function chooseFrom<Row>(rows: readonly Row[], name: (row: Row) => string, present?: Row) {
  const index = await choose(
    rows.map(name),
    rows.findIndex((row) => row === present),
  )
  return index === undefined ? undefined : rows[index]
}
