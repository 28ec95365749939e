/*
 * Turns a form's `require_` flags into the fields for the records chosen ahead of its questions.
 * The list of types sets the order of those fields and also what `isTopLevelFieldType` accepts as
 * an id.
 */
import { tp } from '#/foundation/texts/translator'
import type { FieldMetadata } from './FieldMetadata'
import type { FormMetadata } from './FormMetadata'

/** The records that a template may ask for ahead of its own questions. */
const topLevelFieldTypes = ['client', 'project', 'asset', 'worker', 'supplier', 'supervisor'] as const
export type TopLevelFieldType = (typeof topLevelFieldTypes)[number]

export const isTopLevelFieldType = (id: unknown): id is TopLevelFieldType =>
  (topLevelFieldTypes as readonly unknown[]).includes(id)

/**
 * Spread last in `buildTopLevelFields`, so these win over its defaults: a project ends up with
 * `is_required: false`.
 */
const further: Partial<Record<TopLevelFieldType, Partial<FieldMetadata>>> = {
  project: {
    is_required: false,
    is_required_if_data: true,
    is_conditional: true,
    condition: { should_display: true, has_value: 'any', question: 'client' },
    field_data: { client: ['client', 'value'] },
  },
  supervisor: { query_params: { user_type: 'groundtally' } },
}

/** A project is chosen within its client. */
const isAskedFor = (form: FormMetadata, type: TopLevelFieldType) =>
  Boolean(form[`require_${type}`] || (type === 'client' && form.require_project))

/**
 * With just `require_project` set this gives two fields, client and then project.
 */
export const buildTopLevelFields = (form: FormMetadata): FieldMetadata[] =>
  topLevelFieldTypes
    .filter((type) => isAskedFor(form, type))
    .map((type) => ({
      id: type,
      type,
      parent_type: 'dropahead',
      is_required: true,
      question: tp(`common.${type}`, 1),
      ...further[type],
    }))
