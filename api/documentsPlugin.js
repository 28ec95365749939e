import { addTypenameToDocument } from '@apollo/client/utilities'
import { Kind, print, stripIgnoredCharacters, visit } from 'graphql'

const pascal = (name) => name[0].toUpperCase() + name.slice(1)
/** `break` is a word of the language: such a constant gets an underscore and is exported under its own name. */
const constant = (name) => (name === 'break' ? 'break_' : name)

const spreads = (definition) => {
  const names = new Set()
  visit(definition, { FragmentSpread: (node) => void names.add(node.name.value) })
  return [...names]
}

/** Every fragment after those that it spreads. */
function inOrder(fragments) {
  const byName = new Map(fragments.map((fragment) => [fragment.name.value, fragment]))
  const done = new Set()
  const add = (fragment) => {
    if (done.has(fragment)) return
    spreads(fragment).forEach((name) => add(byName.get(name)))
    done.add(fragment)
  }
  fragments.forEach(add)
  return [...done]
}

/**
 * Writes each definition once, as text, with the fragments that it spreads: a bundle then carries only what its
 * screens use. Each asks for every `__typename`, which a start would else have to put in. `config.only` is "fragments"
 * or "operations".
 */
export function plugin(_schema, files, config) {
  const definitions = files.flatMap((file) => addTypenameToDocument(file.document).definitions)
  const isFragment = (definition) => definition.kind === Kind.FRAGMENT_DEFINITION
  const fragments = config.only === 'fragments'
  const chosen = fragments
    ? inOrder(definitions.filter(isFragment))
    : definitions.filter((definition) => !isFragment(definition))

  const lines = chosen.map((definition) => {
    const name = definition.name.value
    const type = fragments
      ? `types.${pascal(name)}Fragment`
      : `types.${pascal(name)}${pascal(definition.operation)}, types.${pascal(name)}${pascal(definition.operation)}Variables`
    const text = JSON.stringify(stripIgnoredCharacters(print(definition)))
    const uses = spreads(definition).map((used) => (fragments ? constant(used) : `fragments.${used}`))
    const declared = constant(name)
    return (
      `${declared === name ? 'export ' : ''}const ${declared} = /* @__PURE__ */ define<${type}>(${[text, ...uses].join(', ')})` +
      (declared === name ? '' : `\nexport { ${declared} as ${name} }`)
    )
  })
  return {
    prepend: [
      "import { define } from '../documents/define'",
      "import type * as types from './types'",
      ...(fragments ? [] : ["import * as fragments from './fragments'"]),
    ],
    content: lines.join('\n') + '\n',
  }
}
