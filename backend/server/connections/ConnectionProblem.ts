import { FunctionProblem } from '~/backend/server/functions/edgeFunction'

/**
 * `missing` and `expired` want the person to connect, `busy` and `unreachable` a later try. Thrown by an edge function, it
 * answers in these words.
 */
export type ConnectionTrouble = 'missing' | 'expired' | 'busy' | 'unreachable'

const words: Record<ConnectionTrouble, [status: number, text: (title: string) => string]> = {
  missing: [409, (title) => `${title} is not connected`],
  expired: [409, (title) => `${title} has to be connected again`],
  busy: [503, (title) => `${title} has too much to do at the moment. Try again in a few minutes.`],
  unreachable: [502, (title) => `${title} does not answer. Try again in a few minutes.`],
}

export class ConnectionProblem extends FunctionProblem {
  readonly trouble: ConnectionTrouble

  /** With `connect` pages offer to connect the service that is meant. */
  constructor(trouble: ConnectionTrouble, title: string, connect?: { service: string; owner: 'person' | 'workspace' }) {
    const [status, text] = words[trouble]
    super(status, text(title), connect && ['missing', 'expired'].includes(trouble) ? { connect } : {})
    this.trouble = trouble
  }
}
