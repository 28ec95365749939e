import type { FieldMessages as Messages } from '../FormValueMap'
import './FieldMessages.css'

/** What is wrong with an answer. */
export const FieldMessages = ({ messages }: { messages: Messages }) =>
  messages.size > 0 && (
    <div className="field-messages" role="alert">
      {messages.join(', ')}
    </div>
  )
