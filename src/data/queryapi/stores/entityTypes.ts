import type {
  Activity,
  AllocationAsset,
  Allowance,
  Asset,
  AssetDocument,
  AutocompleteContact,
  Contact,
  CrewAllocation,
  DigitalDocket,
  DigitalDocketTemplate,
  Document,
  Form,
  FormResult,
  JournalEntry,
  LeaveType,
  LegacyAllocation,
  LegacyTimesheet,
  ListedSiteDiary,
  Material,
  MaterialTransaction,
  OlderLeaveRequest,
  Order,
  OrderStatus,
  OrderTask,
  OrderTaskWorkItem,
  Profile,
  ProjectActivity,
  ProjectDocument,
  ProjectLocation,
  ProjectWorkItem,
  Qualification,
  Supplier,
  Tag,
  TenantSetting,
  User,
  UserCompetency,
  UserInduction,
} from '../records'

/** Records are told apart by their id's text. */
export type EntityId = number | string
export interface Entity {
  id: EntityId
}

export const defaultCacheFreshness = 300_000
const defaultPageSize = 25

interface EntityType<Row extends Entity> {
  /** Types of one key grow old alike. */
  type: string
  /** Rows for each page of a list. */
  limit: number
  /** Milliseconds for which what was read counts as current. */
  freshness: number
  /** Nothing at runtime: it carries the type. */
  row?: Row
}

const of = <Row extends Entity>(type: string, more: Partial<EntityType<Row>> = {}): EntityType<Row> => ({
  type,
  limit: defaultPageSize,
  freshness: defaultCacheFreshness,
  ...more,
})

/** Every kind of record that the older screens read. */
export const entityTypes = {
  activities: of<Activity>('activity'),
  allocations: of<LegacyAllocation>('allocation'),
  allocationsMyTeam: of<CrewAllocation>('allocationMyTeam'),
  allocationAssets: of<AllocationAsset>('allocation'),
  allowances: of<Allowance>('allowance'),
  assets: of<Asset>('asset'),
  assetDocuments: of<AssetDocument>('assetDocument'),
  autocompleteContacts: of<AutocompleteContact>('autocompleteContact'),
  clients: of<Entity>('client'),
  contacts: of<Contact>('contact'),
  dockets: of<Entity>('docket'),
  documents: of<Document>('document', { limit: 50 }),
  digitalDockets: of<DigitalDocket>('digitalDockets'),
  digitalDocketTemplates: of<DigitalDocketTemplate>('digitalDocketTemplates'),
  forms: of<Form>('form'),
  formResults: of<FormResult>('formResult'),
  leaveRequests: of<OlderLeaveRequest>('leaveRequest'),
  leaveTypes: of<LeaveType>('leaveType'),
  materials: of<Material>('material'),
  materialTransactions: of<MaterialTransaction>('materialTransaction', { freshness: 0 }),
  missingInductions: of<Qualification>('missingInduction'),
  missingCompetencies: of<Qualification>('missingCompetency'),
  orders: of<Order>('order'),
  orderJournals: of<JournalEntry>('orderJournals'),
  orderTasks: of<OrderTask>('orderTask'),
  orderTaskForms: of<Entity>('orderTaskForm'),
  orderTaskWorkItems: of<OrderTaskWorkItem>('orderTaskWorkItem'),
  orderStatuses: of<OrderStatus>('orderStatus'),
  profile: of<Profile>('profile'),
  projects: of<ProjectLocation>('projects'),
  projectActivities: of<ProjectActivity>('projectActivities'),
  projectDocuments: of<ProjectDocument>('projectDocuments'),
  projectWorkItems: of<ProjectWorkItem>('projectWorkItem'),
  settings: of<TenantSetting>('settings'),
  siteDiaries: of<ListedSiteDiary>('siteDiaries'),
  suppliers: of<Supplier>('suppliers'),
  tags: of<Tag>('tag'),
  tasks: of<Entity>('task'),
  timesheets: of<LegacyTimesheet>('timesheet'),
  users: of<User>('users'),
  userAutocomplete: of<Entity>('autoComplete'),
  userCompetencies: of<UserCompetency>('userCompetency', { limit: 100 }),
  userInductions: of<UserInduction>('userInduction', { limit: 100 }),
} as const

type Types = typeof entityTypes
export type EntityName = keyof Types
export type EntityRow<Name extends EntityName> = NonNullable<Types[Name]['row']>

/** By type key. */
export const cacheFreshness: Readonly<Record<string, number>> = Object.fromEntries(
  Object.values(entityTypes).map(({ type, freshness }) => [type, freshness]),
)
