import { useLayoutEffect, useMemo, useState } from 'react'
import { DrawingContext, useDrawing } from './drawInSteps'
import type { FieldPath } from './FieldDefinition'
import { FieldDefinitionsStore } from './FieldDefinitionsStore'
import { FieldGroup } from './FieldGroup'
import { FormContext, type FormContextValue } from './FormContext'
import type { FormProps } from './FormProps'
import { shareRequests } from './shareRequests'
import { useFormState } from './useFormState'
import { useScrollToFirstInvalid } from './useScrollToFirstInvalid'
import { useSteady } from '#/foundation/hooks'

const root: FieldPath = []

/** A list of questions. */
export function Form({ clear, ...form }: FormProps) {
  const [firstClear] = useState(clear)
  return <Questions key={clear} {...form} startsEmpty={clear !== firstClear} />
}

function Questions({
  metadata,
  validationService,
  dataManager,
  viewMode = 'edit',
  online = true,
  icons = true,
  ordinalType = 'numeric',
  children,
  ...host
}: Omit<FormProps, 'clear'> & { startsEmpty: boolean }) {
  const [fieldDefinitionsStore] = useState(() => new FieldDefinitionsStore())
  const state = useFormState({ metadata, ...host }, fieldDefinitionsStore)
  const { form, scrollToFirstInvalid } = useScrollToFirstInvalid(metadata)

  const drawing = useDrawing(state.settle)

  useLayoutEffect(
    () =>
      validationService?.onValidate((messages, isValid) => {
        state.messages.replace(messages)
        if (!isValid) scrollToFirstInvalid(messages)
      }),
    [validationService, state, scrollToFirstInvalid],
  )

  const onUpload = useSteady(host.onUpload)
  const onAddPhoto = useSteady(host.onAddPhoto)
  const onOpenImage = useSteady(host.onOpenImage)
  const isUploading = useSteady(host.isUploading)
  const services = useMemo(
    () => ({ onUpload, onAddPhoto, onOpenImage, isUploading }),
    [onUpload, onAddPhoto, onOpenImage, isUploading],
  )
  const findChoices = useMemo(() => dataManager && shareRequests(dataManager), [dataManager])
  const context = useMemo<FormContextValue>(
    () => ({ state, fieldDefinitionsStore, findChoices, viewMode, online, icons, ordinalType, services }),
    [state, fieldDefinitionsStore, findChoices, viewMode, online, icons, ordinalType, services],
  )

  return (
    <FormContext value={context}>
      <DrawingContext value={drawing}>
        <div ref={form} onChangeCapture={state.reportFirstValue} onClickCapture={state.reportFirstValue}>
          <FieldGroup fields={metadata} path={root}>
            {children}
          </FieldGroup>
        </div>
      </DrawingContext>
    </FormContext>
  )
}
