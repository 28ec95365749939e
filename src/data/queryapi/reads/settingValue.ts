import { askRows } from '../askRows'

/** One setting of the tenant as it stands at the server now; null when there is none, or no answer. */
export async function getSettingValue(name: string): Promise<string | null> {
  const { body } = await askRows<{ value?: string | null }>(
    {
      operation: 'getSettingValue',
      field: 'Settings',
      declares: { exact: 'Settings_Exact' },
      selects: 'value',
    },
    { exact: { name } },
  )
  return body?.[0]?.value || null
}
