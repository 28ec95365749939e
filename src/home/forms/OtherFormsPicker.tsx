import { IonItem, IonLabel, IonList, IonListHeader } from '@ionic/react'
import { useState, type ReactNode } from 'react'
import { PagedRows } from '#/components/kit/PagedRows'
import { PickerFrame } from '#/components/kit/PickerFrame'
import { ShowOthersRow } from '#/components/kit/ShowOthersRow'
import { usePagedList } from '#/components/kit/usePagedList'
import { getForms, type FormFragment } from '#/data/dashboard/documents'
import { compareFormsByTitle } from '#/forms/required/allocationForms'
import { useOffline } from '#/foundation/hooks'
import { t } from '#/foundation/texts/translator'
import { listPageSize } from '#/util/listPaging'

interface OtherFormsPickerProps {
  requiredForms: readonly FormFragment[]
  optionalForms: readonly FormFragment[]
  /** Those of the shift that were filled in before. */
  touchedForms: readonly FormFragment[]
  onBack: () => void
  onSelect: (form: FormFragment) => void
}

/** All forms of the tenant, those of the shift first. */
export function OtherFormsPicker({
  requiredForms,
  optionalForms,
  touchedForms,
  onBack,
  onSelect,
}: OtherFormsPickerProps) {
  const [search, setSearch] = useState('')
  const recommended = [...requiredForms, ...optionalForms]
  const [showsOthers, setShowsOthers] = useState(recommended.length === 0)
  return (
    <PickerFrame
      viewContext="modal"
      title={t('myDay.forms.title')}
      onBack={onBack}
      backText={t('Cancel')}
      searchPlaceholder={t('myDay.forms.searchPlaceholder')}
      onSearch={setSearch}
    >
      {recommended.length > 0 && (
        <FormPickerList
          header={t('myDay.forms.recommended')}
          forms={recommended}
          isRequired={(form) => requiredForms.includes(form)}
          onSelect={onSelect}
        />
      )}
      {showsOthers ? (
        <OtherForms
          header={recommended.length > 0 && t('myDay.forms.other')}
          search={search}
          recommended={recommended}
          touched={touchedForms.filter((form) => !recommended.includes(form))}
          onSelect={onSelect}
        />
      ) : (
        <ShowOthersRow text={t('myDay.forms.other.show')} onClick={() => setShowsOthers(true)} />
      )}
    </PickerFrame>
  )
}

interface OtherFormsProps extends Pick<OtherFormsPickerProps, 'onSelect'> {
  header: ReactNode
  search: string
  recommended: readonly FormFragment[]
  touched: readonly FormFragment[]
}

/** As the list itself is searched: each word counts. */
const matches =
  (search: string) =>
  ({ title }: FormFragment) =>
    search
      .toLowerCase()
      .split(' ')
      .every((word) => (title ?? '').toLowerCase().includes(word))

function OtherForms({ search, recommended, touched, ...rows }: OtherFormsProps) {
  const list = usePagedList(
    getForms,
    { first: listPageSize, search, excludeFormIds: [...recommended, ...touched].map(({ id }) => id) },
    (data) => data.forms,
  )
  const forms = [...touched.filter(matches(search)), ...list.nodes]
  return (
    <PagedRows
      list={list}
      isEmpty={forms.length === 0}
      errorMessage={t('myDay.forms.error')}
      emptyMessage={t('myDay.forms.other.notFound')}
    >
      <FormPickerList {...rows} forms={forms} />
    </PagedRows>
  )
}

interface FormPickerListProps extends Pick<OtherFormsPickerProps, 'onSelect'> {
  header: ReactNode
  forms: readonly FormFragment[]
  isRequired?: (form: FormFragment) => boolean
}

function FormPickerList({ header, forms, isRequired, onSelect }: FormPickerListProps) {
  const { offline } = useOffline()
  return (
    <IonList>
      {header && (
        <IonListHeader>
          <IonLabel>{header}</IonLabel>
        </IonListHeader>
      )}
      {forms.toSorted(compareFormsByTitle).map((form) => {
        const isAway = offline && !!form.collaborative
        return (
          <IonItem key={form.id} button detail={false} disabled={isAway} onClick={() => onSelect(form)}>
            <IonLabel>
              {form.title}
              {isRequired?.(form) && <div className="caption">{t('myDay.forms.required')}</div>}
              {isAway && <div className="caption">{t('myDay.forms.collaborativeOffline')}</div>}
            </IonLabel>
          </IonItem>
        )
      })}
    </IonList>
  )
}
