import { getDefaultTerms as allDefaultTerms } from './defaultTerms'
import type { TermTable } from './StringTable'
import { Translator } from './TranslatorClass'

const WITHOUT = new Set([
  'Work Item Code',
  'Work Item Codes',
  'Cancel',
  'Chargeable item',
  'Chargeable items',
  'Discard',
  'Collaborative',
  'Reason',
  'Review',
  'Site Diary',
  'Shifts',
  'Submit',
])

export const getDefaultTerms = (): TermTable => ({
  ...Object.fromEntries(Object.entries(allDefaultTerms()).filter(([term]) => !WITHOUT.has(term))),
  suppliers: 'suppliers',
})

/**
 * For hosts of the forms engine, whose tables come complete: terms are taken as they stand and add to the former ones. The
 * app takes `translator`.
 */
export class I18n extends Translator {
  protected override defaultTerms(): TermTable {
    return getDefaultTerms()
  }

  override updateTerms(table: Readonly<TermTable>): TermTable {
    return this.install({ ...this.terms, ...table })
  }
}
