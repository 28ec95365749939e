import { askRows } from '../askRows'

/** One setting of the tenant as it stands at the server now; null when there is none, undefined when it can't be read. */
export async function getSettingValue(name: string): Promise<string | null | undefined> {
  const { success, body } = await askRows<{ value?: string | null }>(
    {
      operation: 'getSettingValue',
      field: 'Settings',
      declares: { exact: 'Settings_Exact' },
      selects: 'value',
    },
    { exact: { name } },
  )
  return success ? body[0]?.value || null : undefined
}
