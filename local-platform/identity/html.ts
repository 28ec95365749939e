/** Text that is safe inside a page. */
export class Html {
  constructor(readonly text: string) {}
}

export const raw = (text: string) => new Html(text)

type Part = Html | string | number | false | undefined | Part[]

/** Everything put into the text is escaped, unless it is `Html` itself. */
export function html(texts: TemplateStringsArray, ...parts: Part[]): Html {
  return new Html(texts.reduce((whole, text, i) => whole + inner(parts[i - 1]) + text))
}

function inner(part: Part): string {
  if (part instanceof Html) return part.text
  if (Array.isArray(part)) return part.map(inner).join('')
  if (part === false || part === undefined) return ''
  return String(part).replace(/[&<>"']/g, (sign) => `&#${sign.charCodeAt(0)};`)
}
