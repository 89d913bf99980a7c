import { expect, it } from 'vitest'
import { parsePage } from './pages'

it.each([
  ['pages/public/areacode', 'pages/public/areacode', {}],
  ['/pages/manage/member/detail?id=7', 'pages/manage/member/detail', { id: '7' }],
  ['#/pages/public/html_parse?title=%E8%AF%B4%E6%98%8E+1', 'pages/public/html_parse', { title: '说明 1' }],
  [
    '/pages/public/webview?url=https://studio.example.cn/a?id=1',
    'pages/public/webview',
    { url: 'https://studio.example.cn/a?id=1' },
  ],
])('reads %s', (url, path, query) => expect(parsePage(url)).toEqual({ path, query }))

it.each(['', 'pages/nowhere', 'constructor', '__proto__?id=1', 'https://studio.example.cn/pages/index/index'])(
  'opens nothing for "%s"',
  (url) => expect(parsePage(url)).toBeUndefined(),
)
