import type { SupervisorSiteDiaryFragment } from '#/data/dashboard/documents'
import type { SiteDiaryIdentifier } from '../siteDiaryIdentifier'

/** What each section of a diary is given. */
export interface SectionProps {
  siteDiaryIdentifier: SiteDiaryIdentifier
  siteDiary: SupervisorSiteDiaryFragment
}
