import { IonContent, IonList } from '@ionic/react'
import { ChoiceItem } from '#/components/kit/ChoiceItem'
import { PagedRows } from '#/components/kit/PagedRows'
import { SheetHeader } from '#/components/kit/Sheet'
import { usePagedList } from '#/components/kit/usePagedList'
import { leaveRequestTypes, type LeaveRequestTypeFragment } from '#/data/dashboard/documents'
import { t } from '#/foundation/texts/translator'

interface LeaveTypeListProps {
  selectedLeaveType?: LeaveRequestTypeFragment
  onSelectLeaveType: (leaveType: LeaveRequestTypeFragment) => void
}

/** The inside of a sheet. */
export function LeaveTypePicker({ onCancel, ...list }: LeaveTypeListProps & { onCancel: () => void }) {
  return (
    <>
      <SheetHeader title={t('myprofiles.leaveTypes.select.title')} onBack={onCancel} />
      <IonContent>
        <LeaveTypeList {...list} />
      </IonContent>
    </>
  )
}

function LeaveTypeList({ selectedLeaveType, onSelectLeaveType }: LeaveTypeListProps) {
  const list = usePagedList(leaveRequestTypes, {}, (data) => data.leaveRequestTypes)
  return (
    <PagedRows
      list={list}
      errorMessage={t('myprofiles.leaveTypes.fetch.error')}
      emptyMessage={t('myprofiles.leaveTypes.fetch.none')}
    >
      <IonList>
        {list.nodes.map((leaveType) => (
          <ChoiceItem
            key={leaveType.id}
            isChosen={leaveType.id === selectedLeaveType?.id}
            onClick={() => onSelectLeaveType(leaveType)}
          >
            {leaveType.label}
          </ChoiceItem>
        ))}
      </IonList>
    </PagedRows>
  )
}
