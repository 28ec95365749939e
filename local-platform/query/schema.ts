import { buildSchema, type GraphQLSchema } from 'graphql'
import { inputs } from './inputs'
import { answers, readOnly, records } from './records'

/** What can be asked. */
const reads = `
  type Query {
    Activities(options: Activity_Options, exact: Activity_Exact, fuzzy: Activity_Fuzzy): [Activity]
    Allocations(id: Int, options: Allocation_Options, exact: Allocation_Exact,
      range: Allocation_Range): [Allocation]
    Allowances(options: Allowance_Options, exact: Allowance_Exact, fuzzy: Allowance_Fuzzy): [Allowance]
    AssetAllocations(options: Allocation_Options, exact: AssetAllocation_Exact): [Allocation]
    AssetAttachments(exact: AssetAttachment_Exact, fuzzy: AssetAttachment_Fuzzy): [AssetAttachment]
    AssetDocuments(options: AssetDocument_Options, exact: AssetDocument_Exact,
      fuzzy: AssetDocument_Fuzzy): [AssetDocument]
    AssetFormResults(id: Int, options: FormResult_Options, exact: AssetFormResult_Exact,
      fuzzy: AssetFormResult_Fuzzy, range: AssetFormResult_Range): [FormResult]
    Assets(id: Int, options: Asset_Options, fuzzy: Asset_Fuzzy): [Asset]
    Autocomplete(type: AutocompleteType!, query: String, tags: [Int!], client_id: Int, task_id: Int,
      project_id: Int, user_type: UserTypes, limit: Int): [Autocomplete]
    AutocompleteContacts(query: String, project_id: [Int], client_id: [Int], supplier_id: [Int],
      has_email: Boolean): [AutocompleteContacts]
    BIM360Document(document_urn: String!): BIM360Document
    Contacts(options: Contact_Options, fuzzy: Contact_Fuzzy): [Contact]
    Crew(options: User_Options, fuzzy: Crew_Fuzzy): [User]
    DigitalDocketTemplates(id: Int, options: DigitalDocketTemplate_Options,
      exact: DigitalDocketTemplate_Exact, fuzzy: DigitalDocketTemplate_Fuzzy): [DigitalDocketTemplate]
    DigitalDockets(id: Int, options: DigitalDocket_Options, exact: DigitalDocket_Exact,
      fuzzy: DigitalDocket_Fuzzy, range: DigitalDocket_Range): [DigitalDocket]
    Documents(options: Document_Options, exact: Document_Exact, fuzzy: Document_Fuzzy): [Document]
    FormResults(id: Int, options: FormResult_Options, exact: FormResult_Exact, fuzzy: FormResult_Fuzzy,
      range: FormResult_Range): [FormResult]
    Forms(id: Int, options: Form_Options, exact: Form_Exact, fuzzy: Form_Fuzzy): [Form]
    JournalEntries(options: JournalEntry_Options, exact: JournalEntry_Exact,
      range: JournalEntry_Range): [JournalEntry]
    LeaveRequests(options: LeaveRequest_Options): [LeaveRequest]
    LeaveTypes(options: LeaveType_Options, fuzzy: LeaveType_Fuzzy): [LeaveType]
    MaterialTransactions(id: Int, options: MaterialTransaction_Options,
      exact: MaterialTransaction_Exact): [MaterialTransaction]
    Materials(options: Material_Options, exact: Material_Exact, fuzzy: Material_Fuzzy): [Material]
    MissingCompetencies(options: Competency_Options, fuzzy: MissingCompetency_Fuzzy): [Competency]
    MissingInductions(options: Induction_Options, fuzzy: MissingInduction_Fuzzy): [Induction]
    MyCompetencies(id: Int, options: UserCompetency_Options, fuzzy: MyCompetency_Fuzzy): [UserCompetency]
    MyInductions(id: Int, options: UserInduction_Options, fuzzy: MyInduction_Fuzzy): [UserInduction]
    OrderAllocations(options: Allocation_Options, exact: OrderAllocation_Exact,
      range: OrderAllocation_Range): [Allocation]
    OrderStatuses(options: OrderStatus_Options, exact: OrderStatus_Exact,
      fuzzy: OrderStatus_Fuzzy): [OrderStatus]
    OrderTaskWorkItems(options: OrderTaskWorkItem_Options, exact: OrderTaskWorkItem_Exact,
      fuzzy: OrderTaskWorkItem_Fuzzy): [OrderTaskWorkItem]
    OrderTasks(options: OrderTask_Options, exact: OrderTask_Exact, fuzzy: OrderTask_Fuzzy): [OrderTask]
    Orders(id: Int, options: Order_Options, exact: Order_Exact, fuzzy: Order_Fuzzy, range: Order_Range): [Order]
    OverlappingActivities(input: OverlappingTimesheetsInput): [OverlappingActivities]
    Profile: [User]
    ProjectActivities(options: ProjectActivity_Options, exact: ProjectActivity_Exact,
      fuzzy: ProjectActivity_Fuzzy): [ProjectActivity]
    ProjectDocuments(options: ProjectDocument_Options, exact: ProjectDocument_Exact): [ProjectDocument]
    ProjectWorkItems(options: ProjectWorkItem_Options, exact: ProjectWorkItem_Exact,
      fuzzy: ProjectWorkItem_Fuzzy): [ProjectWorkItem]
    Projects(id: Int): [Project]
    Settings(exact: Settings_Exact, fuzzy: Settings_Fuzzy): [Settings]
    SiteDiaries(id: Int, options: SiteDiary_Options, exact: SiteDiary_Exact,
      range: SiteDiary_Range): [SiteDiary]
    SupervisorAllocations(options: Allocation_Options, exact: SupervisorAllocation_Exact): [Allocation]
    SupervisorOrders(options: Order_Options, exact: SupervisorOrder_Exact,
      fuzzy: SupervisorOrder_Fuzzy): [Order]
    SupervisorTimesheets(id: Int, options: Timesheet_Options, exact: SupervisorTimesheet_Exact,
      fuzzy: SupervisorTimesheet_Fuzzy, range: SupervisorTimesheet_Range): [Timesheet]
    Suppliers(options: Supplier_Options, fuzzy: Supplier_Fuzzy): [Supplier]
    SystemMessages(version: String!): Value
    Tags(exact: Tag_Exact, fuzzy: Tag_Fuzzy): [Tag]
    TeamAllocations(id: Int, options: Allocation_Options, exact: TeamAllocation_Exact,
      range: TeamAllocation_Range): [Allocation]
    TeamCompetencies(options: UserCompetency_Options, exact: TeamCompetency_Exact,
      fuzzy: TeamCompetency_Fuzzy): [UserCompetency]
    TeamFormResults(id: Int, options: FormResult_Options, exact: TeamFormResult_Exact,
      range: TeamFormResult_Range): [FormResult]
    TeamInductions(options: UserInduction_Options, exact: TeamInduction_Exact,
      fuzzy: TeamInduction_Fuzzy): [UserInduction]
    Timesheets(id: Int, options: Timesheet_Options, exact: Timesheet_Exact, fuzzy: Timesheet_Fuzzy,
      range: Timesheet_Range): [Timesheet]
    Translations(language: Language!): Translations
    Users(id: Int, options: User_Options, exact: User_Exact, fuzzy: User_Fuzzy): [User]
  }`

/** What can be changed, below the name of what it changes. */
const writes = `
  type UserWrites {
    createSignedUrl(filename: String!): SignedUrl
    update(user: UserUpdate!): Written
    updateOwnPassword(password: String!): Written
    updateUnavailability(id: Int!, unavailability: UserUnavailabilityUpdate!): Written
    registerUserDevice(input: RegisterDeviceInput!): UserDevice
    updateUserDevice(input: UpdateDeviceInput!): UserDevice
    deregisterUserDevice(input: DeregisterDeviceInput!): UserDevice
  }
  type FormResultWrites {
    createSignedUrl(form_id: Int!, filename: String!): SignedUrl
    createLock(input: FormResultLockCreateInput): ResultLock
    refreshLock(input: FormResultLockRefreshInput): ResultLock
    unlock(input: FormResultLockDeleteInput): ResultLock
    addNewVersion(input: FormResultNewVersionInput!): NewVersion
    deleteInProgressForm(input: FormResultDeleteInput!): Written
    preview(id: Int!): Preview
  }
  type DigitalDocketWrites {
    createSignedUrl(filename: String!): SignedUrl
    create(docket: DigitalDocketCreate!): Written
    preview(docket: DigitalDocketPreview!): Preview
    email(emails: DigitalDocketEmail!): Sent
  }
  type DocketWrites { createSignedUrl(filename: String!): SignedUrl, create(docket: DocketCreate!): Written }
  type DocumentUploadWrites {
    createSignedAttachmentUrl(filename: String!): SignedUrl
    uploadCompetency(documentUpload: DocumentUploadsCreate): Written
    uploadInduction(documentUpload: DocumentUploadsCreate): Written
  }
  type SiteDiaryWrites {
    createNoteSignedUrl(filename: String!): SignedUrl
    create(site_diary: SiteDiaryCreate!): WrittenDiary
    submit(site_diary: SiteDiaryUpdate!): WrittenDiary
    update(site_diary: SiteDiaryUpdate!): WrittenDiary
  }
  type JournalWrites {
    createJournalSignedUrl(filename: String!): SignedUrl
    createOrderJournal(journal: JournalEntry!): WrittenJournal
  }
  type DocumentWrites { emailAttachment(id: Int!, email: EmailSummary!): Sent }
  type MaterialTransactionWrites {
    create(materialTransaction: MaterialTransactionCreate!): Written
    update(materialTransaction: MaterialTransactionUpdate!): Written
    delete(id: Int!): Written
  }
  type OrderWrites {
    create(order: OrderCreate!, orderTasks: [OrderOrderTaskCreate]): Written
    updateOrderStatus(id: Int!, status: OrderStatusTypes!): Written
  }
  type LeaveRequestWrites { create(leave_request: LeaveRequestCreate!): Written, delete(id: Int!): Written }
  type ModelWrites { generateViewableToken: ViewableToken }
  type Mutation {
    Users: UserWrites
    FormResults: FormResultWrites
    DigitalDockets: DigitalDocketWrites
    Dockets: DocketWrites
    DocumentUploads: DocumentUploadWrites
    SiteDiary: SiteDiaryWrites
    JournalEntries: JournalWrites
    Documents: DocumentWrites
    AssetDocuments: DocumentWrites
    MaterialTransactions: MaterialTransactionWrites
    Orders: OrderWrites
    LeaveRequests: LeaveRequestWrites
    BIM360: ModelWrites
  }`

/** How a list is cut, sorted and searched. */
const options = `
  input Kind_Options {
    page: Int
    limit: Int
    order_by: [Kind_OrderBy]
    where_format: String
    matches_any: [[String]]
    extra: Boolean
  }
  input Kind_OrderBy { field: String, direction: String, values: Value }`

const VALUES = ['Int', 'Float', 'String', 'Boolean']

function schemaOf(roots: string, records: Record<string, string>): GraphQLSchema {
  const fieldOf = (text: string) => (text.includes(':') ? text : `${text}: Value`)
  const types = Object.entries(records).map(
    ([name, fields]) => `type ${name} { ${fields.split(/\s+/).map(fieldOf).join(' ')} }`,
  )
  const text = [roots, ...types].join('\n')
  const named = new Set([...text.matchAll(/: ?\[*(\w+)/g)].map(([, name]) => name!))
  // What is sent and not described takes any value.
  const undescribed = [...named].flatMap((name) => {
    if (VALUES.includes(name) || new RegExp(`(type|input) ${name} {`).test(text)) return []
    const [, kind] = /^(\w+)_Options$/.exec(name) ?? []
    return kind ? options.replaceAll('Kind', kind) : `scalar ${name}`
  })
  const resize = 'directive @resize(width: Int, height: Int) on FIELD'
  return buildSchema([text, resize, ...undescribed].join('\n'), { assumeValid: true })
}

export const readSchema = schemaOf(reads, { ...records, ...readOnly })
/** One of its own, since `JournalEntry` is a record there and an input here. */
export const writeSchema = schemaOf(writes + inputs, { ...records, ...answers })
