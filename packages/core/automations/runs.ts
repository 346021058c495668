/** What became of a step. */
export type StepResult = {
  /** Where it stands, as "2.0.1": a step that is repeated has several. */
  place: string
  /** The step's id. */
  step: string
  status: 'completed' | 'failed' | 'skipped'
  /** Of what went wrong, by a name or in words. */
  reason?: string
  /** What AI has chosen to do. */
  action?: string
  /** What it made or changed. */
  record?: { kind: string; id: string }
}

/** As many steps as one run may have. */
export const mostSteps = 100
/** So often an automation may start itself before it is stopped. */
export const mostRounds = 3
