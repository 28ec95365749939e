import type { CardAction } from '#/components/classic/cards/CardItem'

interface Ways {
  /** Opens the e-mail form. */
  send: () => void
  view: (address: string) => void
}

/** The buttons of a document's card; a document without a file has none. */
export const documentActions = (address: string | null | undefined, { send, view }: Ways): CardAction[] =>
  address
    ? [
        { label: 'Send', onClick: send },
        { label: 'View', onClick: () => view(address) },
      ]
    : []
