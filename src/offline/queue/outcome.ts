/** The server said no: it has not carried the change out, and won't as long as the change stays as it is. */
export class Refused extends Error {
  constructor(readonly messages: string[]) {
    super(messages[0] ?? 'Refused')
  }
}

/** Nothing came back: the server may have the change or not. It is sent again under the same id. */
export class NoAnswer extends Error {}

/** Somebody else is at the record: the change waits until they have left, and nobody need be told. */
export class Occupied extends NoAnswer {}

/** The server refused it while the one who made it was still waiting, and sees to it: the queue forgets it. */
export class Withdrawn extends Error {}
