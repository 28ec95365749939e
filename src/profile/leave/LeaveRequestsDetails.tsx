import { observer } from 'mobx-react-lite'
import { Page } from '#/components/kit/Page'
import { getLeaveRequest, type LeaveRequestDetailFragment } from '#/data/dashboard/documents'
import { useCachedQuery } from '#/data/dashboard/useCachedQuery'
import { t } from '#/foundation/texts/translator'
import type { RouteProps } from '#/state/navigation/matchRoute'
import { PlatformSettingKey } from '#/state/settings/platformSettings'
import { AppStore } from '#/state/stores/AppStore'
import { CancelLeaveRequestControl } from './CancelLeaveRequestControl'
import { LeaveAttachmentBlock } from './LeaveAttachmentBlock'
import { LeaveCardsSkeleton, LeaveDatesCard, LeaveDetailsCard, LeaveResponseCard } from './LeaveCards'
import { useLeaveAttachmentActions } from './useLeaveAttachmentActions'
import './leave.css'

/** One leave request, read anew each time: the office may have answered. */
export const LeaveRequestsDetails = observer(function LeaveRequestsDetails({
  match,
}: RouteProps<'/profile/leaveRequests/:id'>) {
  const { id } = match.params
  const { data, loading } = useCachedQuery(getLeaveRequest, { id })
  const request = data?.leaveRequest
  const mayCancel = !AppStore.settingIsTrue(PlatformSettingKey.leaveRequestsIsReadonly)
  return (
    <Page
      title={t('myprofiles.detailedLeaveRequest.title')}
      className="ion-padding"
      loading={loading && !request && <LeaveCardsSkeleton />}
      footer={request && mayCancel && <CancelLeaveRequestControl leave={request} />}
    >
      {request ? (
        <LeaveRequestDetailsBody request={request} />
      ) : (
        <div className="no-results-text">{t('myprofiles.detailedLeaveRequest.error')}</div>
      )}
    </Page>
  )
})

function LeaveRequestDetailsBody({ request }: { request: LeaveRequestDetailFragment }) {
  const { isUploading, upload, remove } = useLeaveAttachmentActions(request)
  const { startAt, endAt, status, type, description, respondedBy, comments, attachmentUrl } = request
  return (
    <>
      <LeaveDatesCard startAt={startAt} endAt={endAt} />
      <LeaveDetailsCard status={status} label={type?.label} description={description} />
      {respondedBy?.fullName && <LeaveResponseCard respondedBy={respondedBy.fullName} comments={comments} />}
      <LeaveAttachmentBlock
        signedUrl={attachmentUrl ?? undefined}
        loading={isUploading}
        onSubmit={(image) => void upload(image)}
        onRemove={() => void remove()}
      />
    </>
  )
}
