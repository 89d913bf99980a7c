import type { TabPath } from '@/shell/pages'

const tab = (pagePath: TabPath, icon: string, selected: string, text: string) => ({
  pagePath,
  iconPath: `/static/tab/${icon}.png`,
  selectedIconPath: `/static/tab/${selected}.png`,
  text,
})

export const tabbarInfo = [
  tab('pages/index/index', 'index', 'index-selected', '首页'),
  tab('pages/todo/index', 'todo', 'todo-selected', '待办'),
  tab('pages/data/index', 'deta', 'data_selecte', '数据'),
  tab('pages/market-tools/market-tools', 'market-8', 'market_selecte-8', '营销'),
  tab('pages/manage/index', 'manage', 'manage-selected', '管理'),
]
