export { AccessRole } from './accessRoles'

/** Member name in the code, name on the server, value until the tenant's own arrives. */
const settings = {
  allowCheckInOut: ['mobile_checkinout', 0],
  defaultTimesheetBreaktime: ['mobile_default_breaktime', 0],
  enableOverlappingTimesheetValidation: ['mobile_overlapping_timesheet_validation', 0],
  hideMenuAllocations: ['mobile_menu_hide_allocations', 0],
  hideMenuDockets: ['mobile_menu_hide_dockets', 1],
  hideMenuForms: ['mobile_menu_hide_forms', 0],
  hideMyItems: ['mobile_menu_hide_items', 0],
  hideMenuTimesheets: ['mobile_menu_hide_timesheets', 0],
  allowOfflineMode: ['mobile_offline', 0],
  showAllowances: ['mobile_show_allowances', 1],
  showCheckoutBreaktime: ['mobile_show_checkout_breaktime', 0],
  showMaterials: ['mobile_show_materials', 0],
  showChargeableItemRate: ['mobile_show_chargeable_item_rate', 1],
  hideTeamView: ['mobile_disable_my_team_view', 0],
  showTeamContactDetails: ['mobile_show_team_contact_details', 1],
  hideTimesheetAddButton: ['mobile_timesheets_hide_add_button', 0],
  hideAddTimesheetButtonConfirmedAllocation: ['mobile_timesheets_hide_add_button_confirmed_allocation', 0],
  allowTimesheetEditUntilApproved: ['mobile_timesheet_edit_until_approved', 1],
  requireTimesheetSignature: ['mobile_timesheet_signature', 0],
  availabilityIsReadonly: ['mobile_availability_readonly', 0],
  leaveRequestsIsReadonly: ['mobile_leave_requests_readonly', 0],
  showEmailFormResults: ['mobile_show_form_email_results', 1],
  showEmailDigitalDocket: ['mobile_show_digital_docket_email', 0],
  allowDefaultWorkItem: ['mobile_default_work_items_when_only_one_exists', 1],
  enableCheckInCheckOutNotifications: ['mobile_enable_checkin_checkout_notification', 1],
  enableAllocationFormRequiredNotifications: ['mobile_enable_form_required_notification', 1],
  timesheetAttestation: ['timesheet_attestation', ''],
  payrollAutoAddBreakToTimesheet: ['payroll_auto_add_break_to_timesheet', 0],
  enableClientSignatureOnTimesheets: ['enable_client_signature_on_timesheets', 0],
  orderTasksDefaultTimes: ['order_tasks_default_times', '{"start_time": "07:00", "end_time": "15:00"}'],
  startDayOfWeek: ['start_day_of_week', 1],
  featureNextForms: ['feat_mobile_react_forms', 0],
  featureNextTimesheets: ['feat_mobile_react_timesheets', 0],
  featureNextMyProfile: ['feat_mobile_react_my_profile', 0],
  featureNextMyItems: ['feat_mobile_react_my_items', 0],
  featureDigitalDockets: ['feat_digital_dockets', 0],
  featureAvailability: ['feat_availability', 0],
  featureLeaveRequests: ['feat_leave_requests', 0],
  featureBimDocument: ['feat_BIM360', 0],
  featureNextContacts: ['feat_mobile_react_contacts', 0],
  featureNextMyAssets: ['feat_mobile_react_assets', 0],
  featureNextMyCrew: ['feat_mobile_react_mycrew', 0],
  featureSiteDiary: ['feat_site_diary', 0],
  featureNextMyOrders: ['feat_mobile_react_my_orders', 0],
  featureNextCrewAllocation: ['feat_mobile_react_crew_allocation', 0],
  featureNextMyDocuments: ['feat_mobile_react_my_documents', 0],
  featureNextMyCompliances: ['feat_mobile_react_my_compliances', 0],
  featureProjectGeofence: ['feat_project_geofence', 0],
  featureAllocationCalendar: ['feat_allocation_calendar', 0],
  // These two come from the session user, not from the tenant's list.
  isProjectSupervisor: ['is_project_supervisor', 0],
  isRoleSupervisor: ['is_role_supervisor', 0],
} as const

type Settings = typeof settings

/** The tenant's settings, by member name: `AppStore.settingIsTrue(PlatformSettingKey.showAllowances)`. */
export const PlatformSettingKey = Object.fromEntries(
  Object.entries(settings).map(([member, [name]]) => [member, name]),
) as { readonly [Member in keyof Settings]: Settings[Member][0] }
export type PlatformSettingKey = Settings[keyof Settings][0]

/** Setting name to value; names the server adds are kept beside the known ones. */
export type PlatformSettings = Record<string, number | string>

export const defaultPlatformSettings: Readonly<PlatformSettings> = Object.fromEntries(Object.values(settings))
