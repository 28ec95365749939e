/** The fields of each record, and the record that stands there: `[…]` is a list, nothing a plain value. */
export const records = {
  Activity: 'id name rule',
  Address: 'full_address geolocation:Point suburb state postcode',
  Allocation: `id date check_in_time check_out_time signature comments modified_time start_time end_time start_datetime
    end_datetime check_in_geolocation:Point check_out_geolocation:Point my_form_results:[FormResult] user:User
    status:AllocationStatus allocation_status:AllocationStatus order:Order order_task:OrderTask my_assets:[AllocationAsset]
    all_assets:[CrewAsset] asset:Asset timesheet:AllocationTimesheet my_team:[Allocation]`,
  AllocatedCount: 'date allocated_count',
  AllocationAsset: 'asset_attachments asset:Asset allocation:Allocation',
  AllocationStatus: 'id name',
  AllocationTimesheet: `id is_approved start_datetime end_datetime modified_by:User created_by:User total_time break_time
    activities:[DiaryActivity] allowances:[Allowance] assets:[Asset]`,
  Allowance: 'id name',
  Asset: `id name description registration_number is_active modified_time external_id tags:[Tag]
    properties:AssetProperties suppliers:[Supplier] asset_attachments:[AssetAttachment] profile_image number_reading`,
  AssetAttachment: 'id name description',
  AssetDocument: `id document:Document file_attachment expiry_date expiry_number expiry_number_alert expiry_date_alert
    status asset:Asset`,
  AssetProperties: 'year make model serial_number number_reading',
  Attachment: 'id attachment_url name size created_time',
  Autocomplete: 'label value total_projects total_tasks total_assets require_asset',
  AutocompleteContacts: 'label value email type',
  Client: 'id name digital_docket_templates:[DigitalDocketTemplate]',
  Competency: 'id name expiry_required issue_required',
  Contact:
    'id first_name last_name company job_title email office_phone mobile address_1 address_2 suburb state',
  CrewAsset: 'asset:Asset asset_attachments:[AssetAttachment] allocation:Allocation',
  DiaryActivity: 'id start_datetime end_datetime activity:TimedActivity',
  DiaryTimesheet: `id is_approved start_datetime end_datetime break_time total_time created_by:User modified_by:User
    activities:[DiaryActivity] allowances:[Allowance] assets:[Asset] allocation:Allocation signature_image signature
    signature_name user:User task:Task work_items:[WorkItemTime]`,
  DigitalDocket: `id client:Client project:Project supervisor:User order:Order created_by:User modified_by:User
    created_time modified_time docket_template:DigitalDocketTemplate result_data signature_name signature_image`,
  DigitalDocketTemplate: `id title description display_meta user_tags_permission:[Tag] require_client require_project
    require_supervisor require_task require_geolocation require_worker_asset require_worker_break_time is_published
    is_archived merge_template:MergeTemplate modified_time created_time sort_order has_digital_dockets created_by:User`,
  Docket: 'id number image comments docket_date',
  Document: 'id name attachment type:DocumentType tags:[Tag]',
  DocumentType: 'id type label description',
  EmergencyContact: 'name contact_number',
  EmploymentType: 'id name',
  Form: `id title description display_meta default_status:FormStatus merge_template:MergeTemplate require_asset
    require_client require_geolocation require_project require_supplier require_worker results_editable
    require_for_timesheets is_shareable has_results`,
  FormResult: `id asset:Asset client:Client project:Project supplier:Supplier worker:User assigned_to_user:User form:Form
    result_data status:FormStatus created_by:User created_time modified_by:User modified_time submitted_time
    order_resource_id order_resource_date_id allocation:Allocation version past_versions:[FormVersion] is_locked
    lock:FormLock in_progress`,
  FormLock: 'id locked_by:User locked_time expired_time',
  FormStatus: 'id name font_color color label',
  FormVersion: 'id version created_by:User created_time',
  GeoMarker: 'id label geolocation:Point',
  Geofence: 'id boundary:[Point]',
  HireType: 'id label',
  Induction: 'id name expiry_required issue_required',
  LeaveRequest: 'id start_datetime end_datetime leave_type:LeaveType',
  LeaveType: 'id type label',
  Material: 'id name rate',
  MaterialTransaction: `id quantity rate is_reconcile comments created_time modified_time additional_answers
    additional_questions order:Order order_task:OrderTask asset:Asset supplier:Supplier dockets:[Docket]
    material:Material activity:Activity work_item:WorkItem created_by:User modified_by:User`,
  MergeTemplate: 'id is_pdf_export',
  Note: 'id description attachment',
  Order: `id status:OrderStatus hire_type:HireType client:Client project:Project supplier:Supplier location location2
    geolocation:Point geolocation2:Point start_date end_date owner:User description job_number purchase_order_number
    comments contacts:[Contact] attachments:[Attachment] order_tasks:[OrderTask] digital_dockets:[DigitalDocket]
    is_active created_time modified_time`,
  OrderStatus: 'id name',
  OrderTask: `id order:Order task:Task description start_time end_time shift_index order_task_shift dates:[OrderTaskDate]
    dates_allocated:[AllocatedCount] forms:[Form]`,
  OrderTaskDate: 'date quantity',
  OrderTaskWorkItem: 'work_item:WorkItem',
  OverlappingActivities: 'id activity_id start_datetime end_datetime timesheet:Reference user:Reference',
  Point: 'latitude longitude',
  Project: `id name project_structure:ProjectStructure has_work_item_codes address:Address address_geolocation:Point
    geofences:[Geofence] geo_markers:[GeoMarker] supervisors:[User]`,
  ProjectActivity: 'id project:Project activity:Activity',
  ProjectDocument: 'id attachment document:Document',
  ProjectStructure: 'id name',
  ProjectWorkItem: 'work_item:WorkItem is_active',
  Reference: 'id',
  Settings: 'id name label description value type is_readonly is_autoload is_user_editable',
  SiteDiary: `id client:Client project:Project order:Order site_diary_date weather weather_data:[WeatherReading]
    client_signature client_signature_name total_time submitted_at created_time created_by:User
    timesheets:[DiaryTimesheet] material_transactions:[MaterialTransaction] notes:[Note] additional_questions
    additional_answers`,
  Supplier: 'id name abn email office_phone mobile comments external_id is_active modified_time',
  Tag: 'id name type description color',
  Task: 'id name is_supervisor is_asset_required assets:[Asset] digital_docket_templates:[DigitalDocketTemplate]',
  TimedActivity: 'id name time_modifier',
  Timesheet: `id user:User order:Order task:Task client:Client project:Project assets:[Asset] location total_time
    submitted_date comments break_time start_time end_time signature signature_name is_approved
    timesheet_activities:[TimesheetActivity] allowances:[Allowance] docket:Docket digital_dockets:[DigitalDocket]`,
  TimesheetActivity: 'id activity:Activity start_time end_time',
  Translations: 'translations',
  Unavailability: 'monday tuesday wednesday thursday friday saturday sunday',
  User: `id full_name first_name last_name username employee_id date_of_birth email contact_number type:UserType
    emergency_contact:EmergencyContact tags:[Tag] address:Address employment_type:EmploymentType user_pic usi
    unavailability:Unavailability`,
  UserCompetency: `id created_time expiry_time attachment description status issue_date is_active competency:Competency`,
  UserInduction: 'id created_time expiry_time attachment status issue_date is_active induction:Induction',
  UserType: 'id label',
  WeatherReading: 'coordinates:Point location timezone measured_at description temperature rain snow',
  WorkItem: 'id code label',
  WorkItemTime: 'start_time end_time work_item:WorkItem',
}

/** Only read: the same name is what is sent to write one. */
export const readOnly = {
  JournalEntry: 'id date_added actioned_by comment identifier module_name attachment',
  BIM360Document: 'latestVersion',
}

/** What a change answers. */
export const answers = {
  Written: 'id',
  SignedUrl: 'url path',
  Preview: 'document_path',
  Sent: 'emailSent success',
  UserDevice: 'user_device_id',
  ResultLock: 'id form_result_id locked_time locked_by expired_time',
  NewVersion: 'form_result_id',
  WrittenDiary: 'id overlapping_activities:[OverlappingActivities]',
  WrittenJournal: `id customer_id date_added actioned_by username comment attachment identifier module_name
    show_in_groundtally_app`,
  ViewableToken: 'access_token refresh_token expiry_date',
}
