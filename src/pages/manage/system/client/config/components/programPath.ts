import { useCommonStore } from '@/store/modules/common'

/** The brand's home page in the members' mini program, whichever the venue. */
export const programPath = () => `pages/main/index/index?appid=${useCommonStore().currentVenue.appid || ''}`
