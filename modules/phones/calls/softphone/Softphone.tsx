/*
 * Draws the phone as a drawer or as a folded line, by the state that useSoftphone shares with the
 * rest of the phone. An open drawer shows an incoming ring, the current call or the idle phone, in
 * that order of choice. The buttons call functions of the softphone module, which change that
 * state and so bring the next view. Lists of people asked for through askedCall are taken up here
 * and passed to the dial queue, which both the idle phone and the call view receive.
 */
import { Mic, MicOff, Phone, PhoneOff, X } from 'lucide-react'
import { useEffect, useEffectEvent } from 'react'
import { askedCall } from '~/modules/phones/services/calls/askedCall'
import { useBackCloses } from '~/packages/core/boot/useBackCloses'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { IdlePhone } from './IdlePhone'
import { PhoneHead, PhonePartner } from './PhoneHead'
import { PhoneKey, PhoneKeys } from './PhoneKeys'
import { phonePlace, widePhonePlace } from './phonePlace'
import {
  answerRing,
  closeTalk,
  declineRing,
  foldDrawer,
  hangUp,
  type IncomingRing,
  isLive,
  type Talk,
  toggleMute,
  useSoftphone,
} from './softphone'
import { TalkClock } from './TalkClock'
import { TalkView } from './TalkView'
import { useDialQueue } from './useDialQueue'

/** The phone at the end of the window, and over the whole of a small one. */
export function Softphone({ workspaceId }: { workspaceId: string }) {
  const { t } = useTranslation('calls')
  const { talk, incomingRing, isDrawerOpen } = useSoftphone()
  const isTalking = talk !== undefined && isLive(talk)
  const queue = useDialQueue(workspaceId)
  const asked = useObservable(askedCall)
  // Takes lists and leaves a wish for a single call untouched. The wish is cleared before the
  // queue begins, so that a second run of the effect finds nothing and the list is not queued
  // twice. As an effect event it sees the current queue without making the effect depend on it.
  const take = useEffectEvent(() => {
    const wish = askedCall.get()
    if (!wish || !('list' in wish)) return
    askedCall.set(undefined)
    void queue.begin(wish.list).catch(() => undefined)
  })
  useEffect(() => {
    if (asked) take()
  }, [asked])
  // Toasts stand beside it.
  useEffect(() => {
    const { style } = document.documentElement
    // The factor 99 makes the clamp work like a switch. Up to 48rem the product is zero or less
    // and gives 0px; with a root size of 16px, a window of 772px gives 4 × 99 = 396px, which is
    // cut to 21rem, or 336px.
    style.setProperty('--phone-w', 'clamp(0px, (100vw - 48rem) * 99, 21rem)')
    return () => void style.removeProperty('--phone-w')
  }, [])
  useBackCloses(foldDrawer, isDrawerOpen)
  // Folded, a call keeps its line even after it has ended, until it is closed. A ring without a
  // call draws nothing here.
  if (!isDrawerOpen) return talk ? <FoldedPhone talk={talk} /> : null
  // A ring hides a call that is over but never one that is still live. The key gives each call a
  // fresh TalkView, so that an open keypad and its pressed digits do not carry over to the next
  // call.
  return (
    <section
      aria-label={t('phone.title', 'Phone')}
      className={classes(
        'fixed inset-0 z-dock flex animate-pop flex-col overflow-hidden bg-frame md:inset-auto md:bottom-4 md:max-h-[calc(100dvh-5rem)] md:w-80 md:rounded-xl md:bg-popover md:text-popover-foreground md:shadow-lg',
        widePhonePlace,
      )}
    >
      {incomingRing && !isTalking ? (
        <Ringing ring={incomingRing} />
      ) : talk ? (
        <TalkView key={talk.callId} talk={talk} queue={queue} />
      ) : (
        <IdlePhone workspaceId={workspaceId} queue={queue} />
      )}
    </section>
  )
}

function Ringing({ ring }: { ring: IncomingRing }) {
  const { t } = useTranslation('calls')
  // The number moves up to the name's place when no contact is known. It stands as the detail just
  // where there is a contact name but no company, so it is not shown twice.
  const { from, contactName, company } = ring
  return (
    <>
      <PhoneHead state={t('phone.incoming', 'Incoming call')} onFold={foldDrawer}>
        <PhonePartner name={contactName ?? from} detail={company ?? (contactName ? from : undefined)} />
      </PhoneHead>
      <div className="flex-1 md:hidden" />
      <PhoneKeys>
        <PhoneKey
          icon={PhoneOff}
          look="red"
          label={t('phone.decline', 'Decline')}
          onClick={() => void declineRing(t)}
        />
        <PhoneKey icon={Phone} look="green" label={t('phone.answer', 'Answer')} onClick={() => void answerRing(t)} />
      </PhoneKeys>
    </>
  )
}

/** One line of the call, while the page needs the room. */
function FoldedPhone({ talk }: { talk: Talk }) {
  const { t } = useTranslation('calls')
  const { openDrawer } = useSoftphone()
  // Mute and hang up make sense while the call is live; afterwards the same place offers to close
  // it.
  const { target, isMuted } = talk
  return (
    <section
      aria-label={t('phone.title', 'Phone')}
      className={classes(
        'on-ink fixed bottom-[calc(1rem+var(--shell-tabbar-h,0px))] z-dock flex h-11 w-80 max-w-[calc(100vw-2rem)] items-center gap-1 rounded-lg bg-frame ps-3 pe-1.5 shadow-lg',
        phonePlace,
      )}
    >
      <button
        type="button"
        onClick={openDrawer}
        className="flex min-w-0 flex-1 items-center gap-2 rounded-xs text-start text-sm font-medium"
      >
        <span className="sr-only">{t('phone.unfold', 'Open the phone')}</span>
        <bdi className="min-w-0 flex-1 truncate">{target.name || formatPhoneForDisplay(target.phone)}</bdi>
        <span className="[&_time]:text-sm">
          <TalkClock talk={talk} />
        </span>
      </button>
      {isLive(talk) ? (
        <>
          <IconButton
            icon={isMuted ? MicOff : Mic}
            label={isMuted ? t('phone.unmute', 'Unmute') : t('phone.mute', 'Mute')}
            aria-pressed={isMuted}
            onClick={toggleMute}
          />
          <IconButton icon={PhoneOff} variant="danger" label={t('phone.hangUp', 'Hang up')} onClick={hangUp} />
        </>
      ) : (
        <IconButton icon={X} label={t('common:close', 'Close')} onClick={closeTalk} />
      )}
    </section>
  )
}
