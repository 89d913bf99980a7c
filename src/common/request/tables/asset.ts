import { download, entry } from '../entry'

export const asset = {
  Overview: entry({ method: 'get', url: 'asset/overview' }),
  Total: entry({ method: 'get', url: 'asset/total' }),
  Consume: entry({ method: 'get', url: 'asset/consume' }),
  OverviewInfo: entry({ method: 'get', url: 'asset/overview_info' }),
  Export: download({ url: 'asset/export' }),
}
