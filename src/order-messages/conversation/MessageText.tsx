import { Fragment } from 'react'
import { openExternal } from '#/device/browser'

/** With or without a scheme; what ends a sentence is no part of it. */
const address = /((?:https?:\/\/|www\.)[^\s<>"]*[^\s<>".,;:!?)'])/i

/** A text as it was typed, with its web addresses to tap. */
export const MessageText = ({ text }: { text: string }) => (
  <div className="order-message-text">
    {text.split(address).map((part, place) =>
      place % 2 === 0 ? (
        <Fragment key={place}>{part}</Fragment>
      ) : (
        <a
          key={place}
          href={part}
          onClick={(event) => {
            event.preventDefault()
            openExternal(/^http/i.test(part) ? part : `https://${part}`)
          }}
        >
          {part}
        </a>
      ),
    )}
  </div>
)
