import type { Plugin } from 'vite'

const PART = 'virtual:kit/'

/** `const IonInput = createComponent({ … });` */
const ELEMENT = /^const (\w+) = \/\*@__PURE__\*\/ createComponent\(\{\n[\s\S]*?^\}\);\n/gm
const IMPORT = /^import .*;$/gm
const EXPORTS = /^export \{ (.*) \};$/m

const identifiers = (code: string) => new Set(code.match(/[\w$]+/g))

/** What no screen uses can only be left out where it is plain that making it does nothing else. */
const markUnused = (code: string) =>
  'const { Component, PureComponent } = React;\n' +
  code
    .replaceAll(
      /^(const \w+ = )(?=(?:createForwardRef|createReactComponent|React\.\w+)\()/gm,
      '$1/*@__PURE__*/ ',
    )
    .replaceAll(/(?<=^class \w+ extends )React\./gm, '')

/** Takes the elements out of the kit's one file and gives each a module of its own. */
export function splitKit(code: string): { code: string; parts: Map<string, string> } {
  const parts = new Map<string, string>()
  const imports = code.match(IMPORT) ?? []
  const rest = markUnused(code).replace(ELEMENT, (element, name: string) => {
    const used = identifiers(element)
    const needed = imports.filter((line) => {
      // Of "a as b" the second name counts, and the module's own name never does.
      const local = line.replace(/ from .*/, '').replaceAll(/[\w$]+ as /g, '')
      return [...identifiers(local)].some((each) => each !== 'import' && used.has(each))
    })
    parts.set(name, [...needed, element, `export { ${name} };`].join('\n'))
    return ''
  })
  const links = [...parts.keys()].map((name) => `export { ${name} } from '${PART}${name}';`)
  const shorter = rest.replace(EXPORTS, (_, names: string) => {
    const kept = names.split(', ').filter((name) => !parts.has(name))
    return `export { ${kept.join(', ')} };`
  })
  return { code: [shorter, ...links].join('\n'), parts }
}

/** The kit comes as one file, which would bring every element that any screen uses with the first one. */
export function kitSplitPlugin(): Plugin {
  let parts = new Map<string, string>()
  return {
    name: 'kit-split',
    apply: 'build',
    enforce: 'pre',
    resolveId: (id) => (id.startsWith(PART) ? `\0${id}` : null),
    load: (id) =>
      id.startsWith(`\0${PART}`)
        ? { code: parts.get(id.slice(PART.length + 1))!, moduleSideEffects: false }
        : null,
    transform: {
      filter: { id: /node_modules\/@ionic\/react\/dist\/index\.js$/ },
      handler(code) {
        const split = splitKit(code)
        if (split.parts.size === 0)
          this.error('The kit is made in another way: its elements can no longer be told apart')
        parts = split.parts
        return { code: split.code, map: null }
      },
    },
  }
}
