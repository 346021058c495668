import { useId, type ReactNode } from 'react'
import { classes } from './classes'

export type FieldWords = {
  label: string
  /** One line below the field. */
  help?: string
  /** What is wrong with the value; shown in place of the help. */
  problem?: string
  required?: boolean
}

type ControlProps = {
  id: string
  'aria-invalid': boolean | undefined
  'aria-describedby': string | undefined
  'aria-required': boolean | undefined
}

type Props = FieldWords & { children: (control: ControlProps) => ReactNode }

/** Label, help and problem around any control, joined for screen readers. */
export function FormField({ label, help, problem, required, children }: Props) {
  const id = useId()
  const note = problem ?? help
  return (
    <div className="grid w-full content-start gap-1.5">
      <label htmlFor={id} className={classes('text-sm font-medium', problem && 'text-red-text')}>
        {label}
        {required && <span className="text-red-text"> *</span>}
      </label>
      {children({
        id,
        'aria-invalid': problem ? true : undefined,
        'aria-describedby': note ? `${id}-note` : undefined,
        'aria-required': required,
      })}
      {note && (
        <p
          id={`${id}-note`}
          role={problem ? 'alert' : undefined}
          className={classes('text-xs', problem ? 'text-red-text' : 'text-muted-foreground')}
        >
          {note}
        </p>
      )}
    </div>
  )
}
