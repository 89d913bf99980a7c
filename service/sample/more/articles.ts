import type { Flag } from '@/records/common'
import type { Article } from '@/records/help'
import type { Sample } from '../../core'
import { table } from '../table'

interface HelpArticle extends Article {
  category_id: number
  is_hot: Flag
  /** A picture for those that stand at the top. */
  cover: string
}

declare module '../../core/db' {
  interface MoreRecords {
    articles: HelpArticle[]
    /** How many staff an article has helped, and how many not. */
    articleVotes: { article_id: number; staff: number; result: Flag }[]
  }
}

export const articleCategories = ['新手必读', '约课与签到', '会员与会员卡', '营销推广', '暂未收录'].map((name, index) => ({
  id: index + 1,
  name,
}))

const articles = table<'category' | 'hot' | 'cover' | 'title' | 'content'>(`
  category | hot | cover | title | content
  1 | 1 | pictures/course-1.jpg | 三分钟完成开馆设置 | <p>依次添加<b>场馆</b>、教室、教练和课程，即可开始排课。</p><p><img src="pictures/course-3.jpg" alt="课程表"></p>
  1 | 0 | pictures/course-2.jpg | 如何邀请员工加入场馆 | <p>员工在登录页选择「加入场馆」，输入品牌编号并提交申请，由管理员在员工审核中通过。</p>
  1 | 0 |  | 多个场馆之间如何切换 | <p>点击首页左上角的场馆名称即可切换。</p>
  2 | 1 |  | 会员约满后如何排队候补 | <p>课程约满后可以排队，有人取消时系统按顺序自动候补并扣卡。</p>
  2 | 1 |  | 误签到了怎么撤销 | <p>在课程详情中点击会员右侧的「取消签到」，已扣次数会自动退回。</p>
  2 | 0 |  | 如何复制上周的课程表 | <p>在排课的<b>管理</b>菜单中选择复制，即可把整周课程带到下一周。</p>
  2 | 0 |  | 二维码签到一直提示失效 | <p>会员需要在开课前后允许的时间内扫码。二维码刷新后，旧的立即失效，请重新打印。</p>
  3 | 1 |  | 会员请假后有效期如何计算 | <p>请假按自然日计算，销假后按实际天数顺延到期日。</p>
  3 | 0 |  | 续卡和升级有什么区别 | <p>续卡延长原来的会员卡，升级会换成新的卡种并折算余额。</p>
  3 | 0 |  | 储值卡的余额可以退吗 | <p>可以。在卡管理中选择退卡，填写协议退款金额。</p>
  4 | 1 |  | 如何发布拼团活动 | <p>在营销工具中新建拼团，设置成团人数和价格后即可分享。</p>
  4 | 0 |  | (100%) 分享海报显示不全怎么办 | <p>请更新到最新版本后重试。</p><script>document.title='x'</script>
`)

export const records: Sample<'articles' | 'articleVotes'> = {
  articles: () =>
    articles.map(({ category, hot, ...article }, index) => ({
      id: index + 1,
      category_id: Number(category),
      is_hot: hot === '1' ? 1 : 0,
      ...article,
    })),
  articleVotes: () => [],
}
