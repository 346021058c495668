import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { leaveForApp, nextStepAfterSignIn } from './nextStep'

/** Takes a person on who has signed in, as soon as they are ready: to the page they asked for, or where they are needed. */
export function useOnward(isReady: boolean, wanted: string | null | undefined): void {
  const navigate = useNavigate()
  useEffect(() => {
    if (!isReady) return
    let isGone = false
    void nextStepAfterSignIn(wanted).then((step) => {
      if (isGone) return
      if (step.kind === 'page') void navigate(step.path, { replace: true })
      else if (step.kind === 'address') location.replace(step.address)
      else void leaveForApp(step.request)
    })
    return () => {
      isGone = true
    }
  }, [isReady, wanted, navigate])
}
