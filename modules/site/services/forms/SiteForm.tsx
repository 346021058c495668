import { useEffect, type ReactNode } from 'react'
import { Button } from '~/shared/ui/Button'
import { prepareToasts } from '~/shared/ui/showToast'

type Props = {
  action: string
  isBusy: boolean
  onSubmit: () => void
  /** A field that people don't see: what stands in it was written by a program. */
  trap?: { value: string; onChange: (value: string) => void }
  children: ReactNode
}

/** The form by which visitors write to us. What they typed stays in it until it has arrived. */
export function SiteForm({ action, isBusy, onSubmit, trap, children }: Props) {
  // The words about a lost connection must be here before it is lost.
  useEffect(prepareToasts, [])
  return (
    <form
      noValidate
      className="grid max-w-form gap-5 sm:grid-cols-2"
      onSubmit={(event) => {
        event.preventDefault()
        onSubmit()
      }}
    >
      {children}
      {trap && (
        <input
          name="website"
          value={trap.value}
          onChange={(event) => trap.onChange(event.target.value)}
          tabIndex={-1}
          autoComplete="off"
          aria-hidden
          className="absolute -z-1 size-px opacity-0"
        />
      )}
      <div data-main-action className="sm:col-span-2">
        <Button type="submit" variant="primary" size="lg" loading={isBusy}>
          {action}
        </Button>
      </div>
    </form>
  )
}
