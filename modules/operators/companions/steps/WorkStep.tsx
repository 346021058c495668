import type { ReactNode } from 'react'
import { StepIndicator, type StepStatus } from '~/shared/ui/StepIndicator'

type Props = { step: number; label: string; text: string; status: StepStatus; children: ReactNode }

/** A step with what is done in it. One that is not open yet only says what it is for. */
export const WorkStep = ({ step, label, text, status, children }: Props) => (
  <li className="rounded-lg border bg-card p-4" aria-label={label}>
    <StepIndicator step={step} label={label} status={status} />
    <div className="ms-9 mt-1 text-sm">
      <p className="text-muted-foreground">{text}</p>
      {status !== 'pending' && <div className="mt-3 grid gap-3">{children}</div>}
    </div>
  </li>
)

export const statusOf = (isOpen: boolean, isDone: boolean): StepStatus =>
  isDone ? 'done' : isOpen ? 'active' : 'pending'
