import type { ChainedCommands, Editor } from '@tiptap/vue-3'
import { h, type Component } from 'vue'
import SpacingIcon from '~icons/solar/align-horizontal-spacing-linear'
import PictureIcon from '~icons/solar/gallery-add-linear'
import CheckIcon from '~icons/solar/list-check-linear'
import OrderedIcon from '~icons/solar/list-ordered-linear'
import BulletIcon from '~icons/solar/list-unordered-linear'
import DividerIcon from '~icons/solar/minus-linear'
import BackgroundIcon from '~icons/solar/paint-bucket-linear'
import ColorIcon from '~icons/solar/palette-linear'
import BoldIcon from '~icons/solar/text-bold-linear'
import StrikeIcon from '~icons/solar/text-cross-linear'
import SizeIcon from '~icons/solar/text-format-linear'
import ItalicIcon from '~icons/solar/text-italic-linear'
import UnderlineIcon from '~icons/solar/text-underline-linear'
import ClearIcon from '~icons/solar/trash-bin-minimalistic-linear'
import UndoIcon from '~icons/solar/undo-left-linear'
import RedoIcon from '~icons/solar/undo-right-linear'
import { MAIN_URL } from '@/common/request/base'
import { uploadFile } from '@/common/request/transfer'
import { chooseImage } from '@/platform/camera'
import { confirm, loading } from '@/shell/feedback'

interface Tool {
  name: string
  icon: Component
  /** The selection carries this format. */
  isOn?: (editor: Editor) => boolean
  run: (editor: Editor) => unknown
}

const command = (run: (chain: ChainedCommands) => ChainedCommands) => (editor: Editor) => run(editor.chain().focus()).run()

const mark = (name: 'bold' | 'italic' | 'underline' | 'strike') => ({
  isOn: (editor: Editor) => editor.isActive(name),
  run: command((chain) => chain.toggleMark(name)),
})

/** Colours are named as browsers write them, by which they are known again. */
function style(name: string, value: string) {
  const isOn = (editor: Editor) => editor.getAttributes('textStyle')[name] === value
  const run = (editor: Editor) =>
    command((chain) => chain.setMark('textStyle', { [name]: isOn(editor) ? null : value }).removeEmptyTextStyle())(editor)
  return { isOn, run }
}

function align(value: string) {
  const isOn = (editor: Editor) => editor.isActive({ 'text-align': value })
  const run = (editor: Editor) => {
    const change = { 'text-align': isOn(editor) ? null : value }
    command((chain) => chain.updateAttributes('paragraph', change).updateAttributes('heading', change))(editor)
  }
  return { isOn, run }
}

/** Four lines of text. */
const lines = (d: string) => () =>
  h(
    'svg',
    { viewBox: '0 0 24 24', width: '1em', height: '1em', stroke: 'currentColor', 'stroke-width': 1.5, 'stroke-linecap': 'round' },
    h('path', { d }),
  )

const hasTicks = (editor: Editor) => editor.isActive('listItem', { 'data-checked': /./ })

function toggleTicks(editor: Editor) {
  const change = { 'data-checked': hasTicks(editor) ? null : 'false' }
  const isList = editor.isActive('bulletList')
  command((chain) => (isList ? chain : chain.toggleBulletList()).updateAttributes('listItem', change))(editor)
}

async function insertPicture(editor: Editor) {
  const [picture] = (await chooseImage(['album', 'camera'])) ?? []
  if (!picture) return
  const done = loading('上传中')
  const { path } = await uploadFile(picture).finally(done)
  command((chain) => chain.setImage({ src: new URL(path, MAIN_URL).href, alt: '图像' }))(editor)
}

async function clear(editor: Editor) {
  if (await confirm({ title: '确认', content: '确定清空内容吗？' })) editor.commands.clearContent(true)
}

export const tools: Tool[] = [
  { name: '加粗', icon: BoldIcon, ...mark('bold') },
  { name: '斜体', icon: ItalicIcon, ...mark('italic') },
  { name: '下划线', icon: UnderlineIcon, ...mark('underline') },
  { name: '删除线', icon: StrikeIcon, ...mark('strike') },
  { name: '左对齐', icon: lines('M4 6H20M4 10H14M4 14H20M4 18H12'), ...align('left') },
  { name: '居中', icon: lines('M4 6H20M7 10H17M4 14H20M8 18H16'), ...align('center') },
  { name: '右对齐', icon: lines('M4 6H20M10 10H20M4 14H20M12 18H20'), ...align('right') },
  { name: '两端对齐', icon: lines('M4 6H20M4 10H20M4 14H20M4 18H20'), ...align('justify') },
  { name: '大字', icon: SizeIcon, ...style('font-size', '24px') },
  { name: '字间距', icon: SpacingIcon, ...style('letter-spacing', '2em') },
  { name: '文字颜色', icon: ColorIcon, ...style('color', 'rgb(0, 0, 255)') },
  { name: '背景颜色', icon: BackgroundIcon, ...style('background-color', 'rgb(0, 255, 0)') },
  { name: '待办列表', icon: CheckIcon, run: toggleTicks },
  {
    name: '编号列表',
    icon: OrderedIcon,
    isOn: (editor) => editor.isActive('orderedList'),
    run: command((chain) => chain.toggleOrderedList()),
  },
  {
    name: '项目列表',
    icon: BulletIcon,
    isOn: (editor) => editor.isActive('bulletList') && !hasTicks(editor),
    run: command((chain) => chain.toggleBulletList()),
  },
  { name: '撤销', icon: UndoIcon, run: command((chain) => chain.undo()) },
  { name: '重做', icon: RedoIcon, run: command((chain) => chain.redo()) },
  { name: '分割线', icon: DividerIcon, run: command((chain) => chain.setHorizontalRule()) },
  { name: '插入图片', icon: PictureIcon, run: insertPicture },
  { name: '清空', icon: ClearIcon, run: clear },
]
