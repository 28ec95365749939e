import type { DigitalDocket, LegacyAllocation } from '#/data/queryapi/records'
import type { CheckOutPayload } from '#/data/queryapi/writes/payloads'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'

export interface CheckOutValues {
  /** Minutes, as typed. */
  breakTime: string
  assets: readonly number[]
  allowances: readonly number[]
  /** A data address. */
  signature: string | null
  signatureName: string
  email: string
  comments: string
}

export const maxCommentLength = 1000

/** The worker has most likely used the first of their assets. */
export const initialCheckOut = ({ my_assets }: LegacyAllocation): CheckOutValues => ({
  breakTime: String(Number(AppStore.platformSettings[PlatformSettingKey.defaultTimesheetBreaktime]) || 0),
  assets: my_assets.slice(0, 1).map(({ asset }) => asset.id),
  allowances: [],
  signature: null,
  signatureName: '',
  email: '',
  comments: '',
})

/** A drawing needs its name and a name its drawing; where tenants ask for a signature, both. */
export function lacksSignature({ signature, signatureName }: CheckOutValues): boolean {
  const isAskedFor = AppStore.settingIsTrue(PlatformSettingKey.requireTimesheetSignature)
  return isAskedFor ? !signature || !signatureName.trim() : !signature !== !signatureName.trim()
}

const references = (ids: readonly number[]) => ids.map((id) => ({ id }))

export function toCheckOut(
  values: CheckOutValues,
  { user }: LegacyAllocation,
  check: Pick<CheckOutPayload, 'check_out_time' | 'check_out_geolocation'>,
  docket?: DigitalDocket | null,
): CheckOutPayload {
  const { signature, signatureName, email } = values
  return {
    ...check,
    allowances: references(values.allowances),
    assets: references(values.assets),
    break_time: Math.max(0, Math.round(Number(values.breakTime) || 0)),
    comments: values.comments,
    digital_docket: docket,
    signature: signature
      ? { name: signatureName.trim(), image: { data: signature, filename: 'signature.png' } }
      : undefined,
    email_summary: email ? { recipient: email } : null,
    user: { id: user?.id ?? AppStore.user!.user_id },
  }
}
