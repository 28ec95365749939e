import { makeObservable, observableRef, runInAction } from 'mobx'
import { getDefaultTerms } from './defaultTerms'
import { isolated } from './isolated'
import type { StringTable, TermTable } from './StringTable'

export type TextArgument = string | number

export interface TranslatorOptions {
  strings?: Readonly<StringTable>
  terms?: Readonly<TermTable>
}

const MARKER = /\{\{(.+?)\}\}/g

export const capFirst = (text: string) => text.charAt(0).toUpperCase() + text.slice(1)
const titleCase = (text: string) =>
  text.replace(/[\p{L}\p{N}_]\S*/gu, (run) => run.charAt(0).toUpperCase() + run.slice(1).toLowerCase())

/** Own entries only: "constructor" is no key of a table. */
const entry = (table: Readonly<Record<string, string>>, key: string): string | undefined =>
  Object.hasOwn(table, key) ? table[key] : undefined

/**
 * Looks up texts and puts the tenant's work terms and the arguments in. Observers that show a text follow when the tables
 * change.
 */
export class Translator {
  strings: Readonly<StringTable>
  terms: Readonly<TermTable>

  constructor({ strings = {}, terms = {} }: TranslatorOptions = {}) {
    this.strings = { ...strings }
    this.terms = { ...this.defaultTerms(), ...terms }
    makeObservable(this, { strings: observableRef, terms: observableRef })
  }

  protected defaultTerms(): TermTable {
    return getDefaultTerms()
  }

  /** The text of a key; a term key gives its word, an unknown key is itself taken as the text. */
  t = (key: string, ...args: TextArgument[]): string => {
    const term = this.term(key)
    if (term !== undefined) return term
    const fill = (text: string) =>
      args.reduce<string>((done, arg, at) => done.replaceAll(`{${at}}`, () => isolated(String(arg))), text)
    return this.withTerms(entry(this.strings, key) || key, fill)
  }

  /** The text of "key.plural" for a count above 1, else of "key.single"; the count is not an argument. */
  tp = (key: string, count: number, ...args: TextArgument[]): string =>
    this.t(`${key}.${count > 1 ? 'plural' : 'single'}`, ...args)

  translate = this.t
  translatePlural = this.tp

  term(key: string): string | undefined {
    return entry(this.terms, key)
  }

  isTermKey(key: string): boolean {
    return Object.hasOwn(this.terms, key)
  }

  replaceTerms<Text extends string | null | undefined>(text: Text): Text | string {
    return text ? this.withTerms(text) : text
  }

  /** Braces in a tenant's word are the tenant's: only the text around the words is filled. */
  private withTerms(text: string, fill = (around: string) => around): string {
    const parts = text.split(MARKER)
    return parts.map((part, at) => (at % 2 ? isolated(this.term(part) || part) : fill(part))).join('')
  }

  updateStrings(strings: Readonly<StringTable>): void {
    runInAction(() => {
      this.strings = { ...this.strings, ...strings }
    })
  }

  /**
   * Lays a table over the default terms, with its capitalised variants and those for titles, in which only English writes each
   * word with a capital; former tables are gone.
   */
  updateTerms(table: Readonly<TermTable>, inTitle = titleCase): TermTable {
    const given = Object.entries(table).filter(([, word]) => typeof word === 'string')
    const named = given.filter(([, word]) => word)
    const terms: TermTable = { ...this.defaultTerms(), ...Object.fromEntries(given) }
    for (const [key, word] of named) {
      terms[key] = word
      terms[capFirst(key)] = capFirst(word)
    }
    for (const [key, word] of named) if (key.includes(' ')) terms[titleCase(key)] = inTitle(word)
    return this.install(terms)
  }

  protected install(terms: Readonly<TermTable>): TermTable {
    return runInAction(() => (this.terms = terms))
  }
}
