import { useMinuteClock } from '../../shell/hooks/useMinuteClock'
import type { LiveOpsBannerEvent } from './liveOpsCatalogue'
import { currentLiveOpsEvent } from './liveOpsEvents'

/** Returns the current promotion, and updates once a minute. */
export const useCurrentLiveOpsEvent = (): LiveOpsBannerEvent | null => currentLiveOpsEvent(useMinuteClock())
