/*
 * Counts an allocation as at work from its check-in until it has a check-out time.
 */
import type { LegacyAllocation } from '#/data/queryapi/records'

type Checks = Pick<LegacyAllocation, 'check_in_time' | 'check_out_time'>

export const isAtWork = ({ check_in_time, check_out_time }: Checks): boolean =>
  !!check_in_time && !check_out_time
