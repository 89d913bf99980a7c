import type { ChosenVenue } from '@/records/venue'
import { workOnBrand } from '@/shell/navigation'
import { useCommonStore } from '@/store/modules/common'

/**
 * For a page that works on all venues of a brand: its own page until it closes, and those opened above it.
 * The address carries the brand, so that a reload finds it again; the venue chosen before is back when the page has closed.
 * A page that offers this on a tap calls `workOnBrand` then.
 */
export const useBrandLevel = (appid: ChosenVenue['appid'] = useCommonStore().currentVenue.appid) => workOnBrand(appid)
