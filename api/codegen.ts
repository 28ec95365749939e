import type { CodegenConfig } from '@graphql-codegen/cli'

/**
 * Makes `src/data/dashboard/generated/` from the two schema files and the catalogue's documents, and fails when a
 * document names what the schema lacks.
 */
const documents = './api/documentsPlugin.js'
const config: CodegenConfig = {
  // The list of steps is long and says little; what goes wrong is told all the same.
  silent: true,
  hooks: { onError: (error: string) => console.error(error) },
  schema: ['api/dashboard.graphql', 'api/client.graphql'],
  documents: 'src/data/dashboard/documents/*.graphql',
  generates: {
    'src/data/dashboard/generated/types.ts': {
      plugins: ['typescript-operations'],
      config: {
        enumType: 'const',
        inlineFragmentTypes: 'combine',
        namingConvention: { typeNames: 'change-case-all#upperCaseFirst' },
        nonOptionalTypename: true,
        scalars: { Date: 'string', DateTime: 'string', ID: { input: 'string | number', output: 'string' } },
      },
    },
    'src/data/dashboard/generated/fragments.ts': { plugins: [{ [documents]: { only: 'fragments' } }] },
    'src/data/dashboard/generated/operations.ts': { plugins: [{ [documents]: { only: 'operations' } }] },
    'src/data/dashboard/generated/possibleTypes.ts': { plugins: ['fragment-matcher'] },
  },
}
export default config
