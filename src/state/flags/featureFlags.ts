import { AppStore } from '../stores/AppStore'
import { getPackageVersion } from '#/util/packageVersion'
import { flagClient, type FlagTargeting } from './flagClient'

/** One remote switch. Reading it in an observer follows its changes. */
export class Flag {
  constructor(
    readonly name: string,
    private readonly fallback: boolean,
  ) {}

  isEnabled(): boolean {
    return flagClient.value(this.name) ?? this.fallback
  }
}

const names = [
  'siteDiaryContactEmails',
  'siteDiaryAllowWorkerTimesheets',
  'myItemsEnableMyAssetsQrScanner',
  'formsEnableCollaboration',
  'pushNotificationsEnableRegistration',
  'formsEnableNewFormInProgressFlow',
  'appEnableDailyLog',
  'ordersEnableShiftsView',
  'mobileSchedulingEnableConflicts',
  'appEnableSiteDiaryWeather',
  'appEnableQuantities',
  'siteDiaryEnableWorkerBulkSelect',
  'ordersAtRootLevel',
  'worker_can_request_shifts',
  'overlapping_times_within_site_diary',
  'mobile_push_todays_shifts',
  'mobile_disable_worker_profile_edit',
  'site_diary_no_allocation_count',
  'site_diary_activities',
  'site_diary_v3',
  'increased_legacy_assignment_limit',
  'daily_log_detailed_break',
  'fusion_auth_login_killswitch',
  'tenant_migrated_to_fusion_auth',
  'timesheet_maximum_duration_24_hours',
  'timesheet_attestation',
  'daily_log_offline_timesheets',
  'payroll_auto_add_break_to_timesheet',
  'enable_client_signature_on_timesheets',
  'timeline_order_project_documents',
  'leave_requests_v2',
  'today_is_special',
  'auth_state_machine',
  'view_others_site_diaries',
  'my_day_home_screen',
  'order_progress_tracking',
  'my_day_release_banner',
  'order_v2',
  'debug_groundtally_timesheet_mutation',
  'app_bar',
  'notification_centre',
] as const

export type FeatureFlagName = (typeof names)[number]

/** Off until the flag service says otherwise: `FeatureFlags.app_bar.isEnabled()`. */
export const FeatureFlags = Object.fromEntries(
  names.map((name) => [name, new Flag(name, false)]),
) as Readonly<Record<FeatureFlagName, Flag>>

export const DeployFlags = { deployEnabled: new Flag('deployEnabled', true) }

/** Completes when the flags can be read; a silent flag service never holds up the start. */
export async function setupFeatureFlags(): Promise<void> {
  await flagClient.start(getPackageVersion())
}

/**
 * Tells the flag service who asks; without properties all that `AppStore` knows. Properties that are not given
 * keep their earlier values. Whoever decides by a flag right after waits for the end: the answer is in by then,
 * or the last known one stands.
 */
export async function setFlagTargetingProperties(
  properties: Partial<FlagTargeting> = currentTargeting(),
): Promise<void> {
  await flagClient.target(properties)
}

function currentTargeting(): FlagTargeting {
  const { user, device, region } = AppStore
  return {
    tenantId: user?.tenant_id ?? '',
    userType: 'groundtally',
    username: user?.username ?? '',
    platform: device.platform,
    region,
    tenantAddedDate: user?.tenant_added_at ?? 0,
  }
}
