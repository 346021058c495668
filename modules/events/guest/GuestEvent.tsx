import { Suspense } from 'react'
import { typedCode } from '~/packages/core/events/socialEvents'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { LinkDoor } from '~/shared/sharing/LinkDoor'
import { EventPage } from './EventPage'
import { JoinPage } from './JoinPage'

const BigScreen = lazyWithRetry(() => import('./screen/BigScreen').then((file) => file.BigScreen))

/** An event as its guests open it by the code, or as a big screen shows it. */
export function GuestEvent({ token }: { token: string }) {
  const code = typedCode(token)
  if (!code) return <JoinPage typed={token} />
  const isBigScreen = new URLSearchParams(location.search).get('screen') === 'wall'
  return (
    <LinkDoor kind="event" link={code} ended={<JoinPage typed={code} />}>
      {(access, openAgain) =>
        isBigScreen ? (
          <Suspense fallback={<div className="h-dvh bg-frame" />}>
            <BigScreen access={access} onRefused={openAgain} />
          </Suspense>
        ) : (
          <EventPage access={access} onRefused={openAgain} />
        )
      }
    </LinkDoor>
  )
}
