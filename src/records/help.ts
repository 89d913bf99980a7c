export interface ArticleBrief {
  id: number
  title: string
}

export interface Article extends ArticleBrief {
  /** HTML */
  content: string
}

/** What the help centre opens with. */
export interface HelpCenter {
  guide: (ArticleBrief & { cover: string })[]
  hot_list: ArticleBrief[]
  /** Pages that help, each with its picture. */
  tools: { path: string; icon: string; name: string }[]
  category_list: { id: number; name: string }[]
  /** Those of the first category. */
  article_list: ArticleBrief[]
}
