import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { t } from '#/foundation/texts/translator'
import { storageService } from '#/offline/storageService'
import { readDraft } from '#/state/formDrafts'
import { ComplianceForm } from './ComplianceForm'
import { complianceKinds } from './complianceKinds'

const name = 'competency/7'
const given = { id: 7, name: 'White card', issue_required: false, expiry_required: false }
const photo = { name: 'card.png', url: 'data:,', s3Path: 'card.png' }

test.each([
  { left: 'before it is sent', isSent: false, isKept: false },
  { left: 'while it is on its way, and does not arrive', isSent: true, isKept: true },
])('a proof that is left $left: kept is $isKept', async ({ isSent, isKept }) => {
  await storageService.setItem('profile_drafts', { [name]: { attachment: photo, comments: 'Renewed' } })
  let refuse!: (error: Error) => void
  const upload = vi
    .spyOn(complianceKinds.competency, 'upload')
    .mockReturnValue(new Promise((_, reject) => (refuse = reject)))
  render(<ComplianceForm complianceType="competency" title="" compliance={given as never} draftName={name} />)
  const save = await screen.findByText(t('Save'))
  if (isSent) {
    fireEvent.click(save)
    await waitFor(() => expect(upload).toHaveBeenCalled())
  }
  fireEvent.click(screen.getByTestId('appBar-goBack'))
  cleanup()
  if (isSent) refuse(new Error('No connection'))
  await new Promise((resolve) => setTimeout(resolve, 50))
  expect(!!(await readDraft(name))).toBe(isKept)
})
