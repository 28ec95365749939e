import { useState } from 'react'
import type { FilterFormProps } from '#/components/classic/filterForm'
import { AutocompleteFetch } from '#/data/queryapi/autocomplete/AutocompleteFetch'
import { Form } from './Form'
import { TemplateField } from './TemplateField'
import './FilterForm.css'

/** The filters above a list. */
export function FilterForm({ fields, ...form }: FilterFormProps) {
  const [choices] = useState(() => new AutocompleteFetch())
  return (
    <div className="filter-form">
      <Form {...form} metadata={fields} dataManager={choices} ordinalType="none">
        <TemplateField all />
      </Form>
    </div>
  )
}
