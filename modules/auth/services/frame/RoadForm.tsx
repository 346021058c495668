import { useState, type ReactNode, type SubmitEvent } from 'react'
import { flushSync } from 'react-dom'

type Props = {
  /** Whether everything is filled in that must be. */
  isReady: boolean
  onSubmit: () => void
  /** Problems of the fields are told once somebody has tried to go on. */
  children: (isTried: boolean) => ReactNode
}

/** Goes on when the fields are right, else puts the cursor into the first that is not. */
export function RoadForm({ isReady, onSubmit, children }: Props) {
  const [isTried, setTried] = useState(false)
  const submit = (event: SubmitEvent<HTMLFormElement>) => {
    event.preventDefault()
    if (isReady) return onSubmit()
    flushSync(() => setTried(true))
    const wrong = event.currentTarget.querySelector<HTMLElement>('[aria-invalid="true"]')
    wrong?.closest('details')?.setAttribute('open', '')
    wrong?.focus()
  }
  return (
    <form noValidate onSubmit={submit} className="grid gap-4">
      {children(isTried)}
    </form>
  )
}
