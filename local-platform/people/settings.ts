/**
 * Holds the starting settings and feature flags of the platform as plain constants, with no logic
 * of its own beyond building the two design sets. Setting values are texts, so the delivery
 * questions, a nested object, go through `JSON.stringify` before they join `tenantSettings`. Flags
 * are real booleans instead. `currentDesign` and `orderBasedDesign` both grow out of one list of
 * names, so the two stay in step when that list changes.
 */
const deliveryQuestions = {
  fields: [
    { id: 1, type: 'text', question: 'Received by' },
    {
      id: 2,
      type: 'radio',
      question: 'Unloaded at the right gate?',
      choices: [{ value: 'Yes' }, { value: 'No' }],
    },
  ],
}

/** Every tenant shows the whole app; a test turns off what it wants to see missing. */
export const tenantSettings: Record<string, string> = {
  mobile_checkinout: '1',
  mobile_default_breaktime: '30',
  mobile_timesheet_edit_until_approved: '1',
  mobile_offline: '1',
  mobile_menu_hide_dockets: '0',
  mobile_show_materials: '1',
  mobile_show_digital_docket_email: '1',
  feat_mobile_react_forms: '1',
  feat_mobile_react_timesheets: '1',
  feat_mobile_react_my_profile: '1',
  feat_mobile_react_my_items: '1',
  feat_digital_dockets: '1',
  feat_availability: '1',
  feat_leave_requests: '1',
  feat_BIM360: '1',
  feat_mobile_react_contacts: '1',
  feat_mobile_react_assets: '1',
  feat_mobile_react_mycrew: '1',
  feat_site_diary: '1',
  feat_mobile_react_my_orders: '1',
  feat_mobile_react_crew_allocation: '1',
  feat_mobile_react_my_documents: '1',
  feat_mobile_react_my_compliances: '1',
  feat_project_geofence: '1',
  feat_allocation_calendar: '1',
  material_transaction_additional_questions: JSON.stringify(deliveryQuestions),
}

/** Asked for before any tenant is known, so they are on for everyone. */
export const loginFlags: Record<string, boolean> = {
  fusion_auth_login_killswitch: true,
  tenant_migrated_to_fusion_auth: true,
  auth_state_machine: true,
}

/**
 * A name added here turns up as true in `currentDesign` and as false in `orderBasedDesign`.
 */
const designFlags = [
  'today_is_special',
  'my_day_home_screen',
  'app_bar',
  'appEnableDailyLog',
  'site_diary_v3',
  'order_progress_tracking',
  'leave_requests_v2',
  'daily_log_offline_timesheets',
  'daily_log_detailed_break',
  'ordersAtRootLevel',
  'ordersEnableShiftsView',
  'worker_can_request_shifts',
  'mobile_push_todays_shifts',
  'mobileSchedulingEnableConflicts',
]

/**
 * The order-based names are absent here rather than false, so laying this over `orderBasedDesign`
 * leaves those switched on.
 */
export const currentDesign = Object.fromEntries(designFlags.map((name) => [name, true]))
/** What the order-based site diary can do beside. */
const orderBasedFlags = [
  'overlapping_times_within_site_diary',
  'siteDiaryEnableWorkerBulkSelect',
  'appEnableQuantities',
  'appEnableSiteDiaryWeather',
]
/**
 * The design names are written out as false, not left out, so that laying this set over
 * `currentDesign` does turn them off. Of two pairs with the same name the later wins: a name in
 * both lists would end as true.
 */
export const orderBasedDesign = Object.fromEntries([
  ...designFlags.map((name) => [name, false]),
  ...orderBasedFlags.map((name) => [name, true]),
])
