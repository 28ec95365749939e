import type { ComplianceType } from '#/components/classic/compliance/ComplianceCardList'
import type { HeldRecord } from '#/components/classic/compliance/toComplianceCard'
import {
  getMissingCompetencyList,
  getMissingInductionList,
  getMyCompetency,
  getMyInduction,
} from '#/data/queryapi/reads/people'
import type { Qualification } from '#/data/queryapi/records'
import type { EntityId } from '#/data/queryapi/stores/entityTypes'
import { uploadCompetency, uploadInduction, type ComplianceRequest } from '#/data/queryapi/writes/documents'

interface ComplianceKind {
  /** Translation keys. */
  title: string
  typeLabel: string
  requestButton: string
  requestTitle: string
  submitting: string
  submitted: string
  /** The kinds that the worker does not have yet. */
  getMissing: (params: {
    name?: string
    page?: number
    limit?: number
    extra?: boolean
  }) => Promise<Qualification[] | null>
  getHeld: (id: EntityId) => Promise<Omit<HeldRecord, 'description'> | null>
  /** Fails with the server's error. */
  upload: (request: ComplianceRequest, draft: string) => Promise<void>
}

const textsOf = (type: ComplianceType) => ({
  typeLabel: `myprofile.${type}request.${type}`,
  requestButton: `myprofiles.menu.requestnew${type}`,
  requestTitle: `myprofile.${type}request.title`,
  submitting: `myprofile.${type}request.submitting`,
  submitted: `myprofile.${type}request.submitted`,
})

/** All in which the two differ. */
export const complianceKinds: Record<ComplianceType, ComplianceKind> = {
  competency: {
    ...textsOf('competency'),
    title: 'Competencies',
    getMissing: getMissingCompetencyList,
    getHeld: getMyCompetency,
    upload: uploadCompetency,
  },
  induction: {
    ...textsOf('induction'),
    title: 'Inductions',
    getMissing: getMissingInductionList,
    getHeld: getMyInduction,
    upload: uploadInduction,
  },
}

export const isComplianceType = (type: string): type is ComplianceType => Object.hasOwn(complianceKinds, type)
