/** What changes take, field by field: a server refuses what it doesn't know, and a text where it wants a number. */
export const inputs = `
  input ById { id: Int! }
  input Labelled { id: Int!, label: String }
  input Position { latitude: Float, longitude: Float }

  input RegisterDeviceInput { device_id: String!, service: String! }
  input UpdateDeviceInput { device_id: String!, old_device_id: String }
  input DeregisterDeviceInput { device_id: String! }
  input UserUpdate {
    id: String!, first_name: String, last_name: String, email: String, contact_number: String
    date_of_birth: String, usi: String, user_pic: String, move_auth_on_email_change: Boolean
    address: UserAddress, emergency_contact: EmergencyContactUpdate
  }
  input UserAddress { full_address: String, suburb: String, postcode: String, state: String }
  input EmergencyContactUpdate { name: String, contact_number: String }
  input UserUnavailabilityUpdate {
    monday: Boolean!, tuesday: Boolean!, wednesday: Boolean!, thursday: Boolean!, friday: Boolean!
    saturday: Boolean!, sunday: Boolean!
  }

  input FormResultLockCreateInput { id: Int! }
  input FormResultLockRefreshInput { id: Int! }
  input FormResultLockDeleteInput { id: Int! }
  input FormResultDeleteInput { id: Int! }
  input FormResultNewVersionInput {
    form_result: Int!, result_data: Value!, geolocation: Position, modified_time: String
    asset: Int, client: Int, project: Int, supplier: Int, worker: Int
  }

  input DigitalDocketCreate {
    docket_template: Value!, result_data: Value!, submit_location: Position, signature_image: String
    signature_name: String, client: Labelled, project: Labelled, supervisor: Labelled, order: ById
  }
  input DigitalDocketEmail { id: Int!, emails: [String!]!, from: String, subject: String, body: String }
  input DocketCreate {
    image: Value!, number: String, docket_date: String, comments: String, client: ById, project: ById
  }
  input DocumentUploadsCreate {
    document_name: String!, object: Int!, issue_date: String, expiry_date: String, comments: String
    email_to: String, attachment: String!
  }
  input EmailSummary { recipients: [String!]!, from: String, subject: String, body: String }
  input JournalEntry {
    identifier: Int!, comment: String!, attachment: String, show_in_groundtally_app: Boolean
  }
  input LeaveRequestCreate { start_datetime: String!, end_datetime: String!, leave_type: ById!, user: ById }

  input MaterialTransactionCreate {
    material: ById!, order: ById!, order_task: ById, quantity: Float!, rate: Float!, comments: String
    work_item: ById, activity: ById, asset: ById, supplier: ById, dockets: [ItemDocket!]
    additional_answers: Value, additional_questions: Value
  }
  input MaterialTransactionUpdate {
    id: Int!, material: ById, order: ById, quantity: Float, rate: Float, comments: String
    work_item: ById, activity: ById, asset: ById, supplier: ById, dockets: [ItemDocket!]
    additional_answers: Value, additional_questions: Value
  }
  input ItemDocket { image: Value, number: String, docket_date: String, client: Int, project: Int }
  input OrderCreate {
    client: ById!, project: ById, hire_type: ById, start_date: String, end_date: String, description: String
    location: String, location2: String, contacts: [ById!], job_number: String, purchase_order_number: String
    comments: String, tags: [ById!]
  }

  input SiteDiaryCreate { ${diary('order: Int!')} }
  input SiteDiaryUpdate { id: Int!, ${diary('order: Int')} }
  input DiaryHours {
    id: Int, user: Int!, task: Int!, allocation: Int, break_time: Int, total_time: String
    start_time: String!, start_datetime: String!, end_time: String!, end_datetime: String!
    activities: [DiaryHoursActivity!], allowances: [Int!], work_items: [DiaryWorkItem!], assets: [Int!]
  }
  input DiaryHoursActivity {
    activity: Int!, start_time: String, start_datetime: String!, end_time: String, end_datetime: String!
  }
  input DiaryWorkItem { work_item: Int!, start_time: String!, end_time: String! }
  input DiaryItem {
    id: Int, material: Int!, quantity: Float!, rate: Float, comments: String, work_item: Int, supplier: Int
    asset: Int, dockets: [ItemDocket!], additional_answers: Value, additional_questions: Value
  }
  input DiaryNote { description: String, attachment: String }
  input DiaryReading {
    measured_at: String!, timezone: String, coordinates: Position, location: String, description: String
    temperature: Float, rain: Float, snow: Float
  }`

/**
 * The fields that creating and updating a diary share; `order` comes in as text because it is
 * required for the first and optional for the second. The date and the signature are required in
 * both, so an update has to send them again. Lists such as `[DiaryNote!]` may be left out, but may
 * not hold null. It must stay a function declaration: `inputs` calls it above while the module
 * loads, which works through hoisting, whereas a `const` would not be set yet. Line breaks are
 * enough between fields, as GraphQL treats commas like blanks.
 */
function diary(order: string) {
  return `${order}, client: Int, project: Int, site_diary_date: String!, weather: String
    signature: String!, signature_name: String, client_signature: String, client_signature_name: String
    timesheets: [DiaryHours!], material_transactions: [DiaryItem!], notes: [DiaryNote!]
    contact_emails: [String!], additional_answers: Value, additional_questions: Value
    weather_data: [DiaryReading!]`
}
