import { OWN_FACILITY, type Facility, type FacilityKind } from '@/records/venue'
import { tile } from '../sample/svg'

const facilityKind = (name: string, type: number, colour: string, describe: string): FacilityKind => ({
  name,
  type,
  describe,
  icon: tile(colour, name[0] ?? ''),
})

export const facilityKinds = [
  facilityKind('停车场', 10, '#4f8aa0', '上课期间可免费停车'),
  facilityKind('淋浴间', 20, '#348393', '备有洗护用品与吹风机'),
  facilityKind('更衣室', 30, '#b5739d', '带锁储物柜，毛巾自取'),
  facilityKind('茶歇区', 40, '#c9a24b', '课后可在此休息饮茶'),
  facilityKind('新风系统', 50, '#5f7d5a', ''),
  facilityKind('名师授课', 60, '#d98b6a', ''),
  facilityKind('自定义', OWN_FACILITY, '#7a8fb8', ''),
]

/** Makes a facility of the kind with this name. Without such a kind, it is a custom facility. */
export function facilityNamed(device_name: string, place: Pick<Facility, 'id' | 'venues_id'>): Facility {
  const found = facilityKinds.find(({ name }) => name === device_name)
  return {
    ...place,
    device_type: found?.type ?? OWN_FACILITY,
    device_name,
    device_image: found?.icon ?? '',
    device_describe: found?.describe ?? '',
    is_show: 1,
  }
}
