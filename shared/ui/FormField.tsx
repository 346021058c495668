import { useId, type ReactNode } from 'react'
import { classes } from './classes'

export type FieldWords = {
  label: string
  /** The label is only read aloud: for toolbars, tables and filters. */
  hideLabel?: boolean
  /** One line below the field. */
  help?: string
  /** What is wrong with the value; shown in place of the help. */
  problem?: string
  required?: boolean
}

/** Goes to the element that takes the focus. */
export type ControlProps = {
  id: string
  'aria-label': string | undefined
  'aria-labelledby': string | undefined
  'aria-invalid': boolean | undefined
  'aria-describedby': string | undefined
  'aria-required': boolean | undefined
}

type Props = FieldWords & { children: (control: ControlProps) => ReactNode }

/** Label, help and problem around any control, joined for screen readers. */
export function FormField({ label, hideLabel, help, problem, required, children }: Props) {
  const id = useId()
  const notes = [help && `${id}-description`, problem && `${id}-error`].filter(Boolean)
  return (
    <div className={classes('grid min-w-0 content-start gap-1.5', !hideLabel && 'w-full')}>
      {!hideLabel && (
        <div className={classes('text-sm font-medium', problem && 'text-red-text')}>
          <label id={`${id}-label`} htmlFor={id}>
            {label}
          </label>
          {required && (
            <span aria-hidden className="text-red-text">
              {' *'}
            </span>
          )}
        </div>
      )}
      {children({
        id,
        'aria-label': hideLabel ? label : undefined,
        'aria-labelledby': hideLabel ? undefined : `${id}-label`,
        'aria-invalid': problem ? true : undefined,
        'aria-describedby': notes.join(' ') || undefined,
        'aria-required': required || undefined,
      })}
      {help && (
        <p id={`${id}-description`} hidden={Boolean(problem)} className="text-xs wrap-anywhere text-muted-foreground">
          {help}
        </p>
      )}
      {problem && (
        <p id={`${id}-error`} role="alert" className="text-xs wrap-anywhere text-red-text">
          {problem}
        </p>
      )}
    </div>
  )
}
