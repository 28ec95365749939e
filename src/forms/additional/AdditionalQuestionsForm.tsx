import { useState } from 'react'
import { AutocompleteFetch } from '#/data/queryapi/autocomplete/AutocompleteFetch'
import {
  SubmitForm,
  translateToFormResult,
  type FieldMetadata,
  type ResultDataEntry,
  type SubmitFormProps,
} from '#/forms-engine'
import { useOffline } from '#/foundation/hooks'
import { pickPhotos } from '../attachments/pickPhotos'

interface AdditionalQuestionsFormProps extends Pick<SubmitFormProps, 'viewMode'> {
  questions: readonly FieldMetadata[]
  answers?: readonly object[] | null
  /** Each change. */
  onChange?: (answers: ResultDataEntry[]) => void
  /** Shows a button that hands over answers that pass. */
  onSubmit?: (answers: ResultDataEntry[]) => unknown
}

/** The engine numbers its forms; these questions belong to none. */
const FORM_ID = 123

/** The tenant's own questions about a record. They and the answers are taken when it comes. */
export function AdditionalQuestionsForm(props: AdditionalQuestionsFormProps) {
  const { questions, answers, onChange, onSubmit, viewMode } = props
  const { offline } = useOffline()
  const [dataManager] = useState(() => new AutocompleteFetch())
  return (
    <SubmitForm
      metadata={{ id: FORM_ID, title: '', display_meta: { fields: questions } }}
      result={{ result_data: answers }}
      dataManager={dataManager}
      viewMode={viewMode}
      online={!offline}
      onAddPhoto={pickPhotos}
      showClear={false}
      showEmailForm={false}
      onChangeMap={onChange && ((value) => onChange(translateToFormResult(value, questions).result_data))}
      onSubmit={onSubmit && (({ result_data }) => onSubmit(result_data))}
    />
  )
}
