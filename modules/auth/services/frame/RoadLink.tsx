import type { ReactNode } from 'react'
import { Link, useLocation, useNavigate } from 'react-router'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'

type Props = {
  to: string
  /** The address typed so far, for the page that asks for it as well. */
  email?: string
  /** The page to come back to, where it is not the one that the person wanted before. */
  redirect?: string
  children: ReactNode
}

/** What belongs to a single page and not to the way a person is on. */
const ownWords = ['token', 'token_hash', 'type', 'email', 'reason', 'redirect_to']

/** Another page of the way in, with where the person wanted to go. */
export function useRoad(pathname: string, redirect?: string) {
  const query = new URLSearchParams(useLocation().search)
  for (const word of ownWords) query.delete(word)
  if (redirect) query.set('redirect', redirect)
  return { pathname, search: query.toString() }
}

export function RoadLink({ to, email, redirect, isQuiet = false, children }: Props & { isQuiet?: boolean }) {
  return (
    <Link
      to={useRoad(to, redirect)}
      state={{ email }}
      className={classes(
        'touch-target relative rounded-xs hover:underline',
        isQuiet ? 'text-muted-foreground hover:text-foreground' : 'text-primary-text',
      )}
    >
      {children}
    </Link>
  )
}

/** The same as the one thing to do on a page. */
export function RoadButton({ to, email, children }: Props) {
  const navigate = useNavigate()
  const road = useRoad(to)
  return (
    <Button variant="primary" size="lg" autoFocus onClick={() => void navigate(road, { state: { email } })}>
      {children}
    </Button>
  )
}

/** The address that was typed on the page before, or stands in this one's own. */
export function useTypedEmail(): string {
  const { state, search } = useLocation()
  return state?.email ?? new URLSearchParams(search).get('email') ?? ''
}
