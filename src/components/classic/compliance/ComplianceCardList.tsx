import { LoadingCards } from '../cards/LoadingCards'
import { PagedCards } from '../cards/PagedCards'
import { usePagedFetch } from '#/data/queryapi/fetching/usePagedFetch'
import { toComplianceCard, type HeldRecord } from './toComplianceCard'

export type ComplianceType = 'competency' | 'induction'

type GetList<Args> = (args: Args) => Promise<HeldRecord[] | null>

export interface ComplianceCardListProps<Args extends object> {
  type: ComplianceType
  /** The search is still being typed. */
  isLoading?: boolean
  getCompetencyList: GetList<Args>
  getInductionList: GetList<Args>
  /** What the list is asked for with. */
  queryArgs: Args
  /** Gets the record's id; without it the cards only show. */
  onCardClick?: (id: number) => void
}

/** The competencies or inductions that a worker holds: one's own, or those of a member of the crew. */
export function ComplianceCardList<Args extends object>(props: ComplianceCardListProps<Args>) {
  const { type, isLoading, getCompetencyList, getInductionList, queryArgs, onCardClick } = props
  const getList = type === 'competency' ? getCompetencyList : getInductionList
  // They come all at once.
  const list = usePagedFetch(JSON.stringify([type, queryArgs]), () => getList(queryArgs), Infinity)
  if (isLoading || list.isLoading) return <LoadingCards icon="document" />
  return <PagedCards list={list} cards={list.nodes.map((record) => toComplianceCard(record, onCardClick))} />
}
