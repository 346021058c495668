/*
 * Shows one call from dialling to its aftermath, with its keys, keypad, notes and the contact's
 * open deal. The talk object comes from the softphone module and decides by its phase what is
 * drawn; queries add the contact, the logged call and the kind of telephony. Once the call is
 * over, the keys change from mute, keypad and hang up to calling again or going on with the queue.
 * The notes and the choices made after the call go through the same useCallNotes hook, bound to
 * the call's id.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, ChevronRight, Grip, Handshake, Mic, MicOff, Phone, PhoneOff, SkipForward } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { AddCaller } from '~/modules/growth/services/AddCaller'
import { contactName } from '~/shared/customers/contact'
import { dealAddress } from '~/shared/customers/deal'
import { useStageName } from '~/shared/customers/useStageName'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { writeMoney } from '~/shared/ui/money'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { callQuery } from '~/modules/phones/calls/callList'
import { AfterCall } from './AfterCall'
import { callContextQuery } from './callContext'
import { DialPad } from './DialPad'
import { LeaveMessage } from './LeaveMessage'
import { PhoneHead, PhonePartner } from './PhoneHead'
import { PhoneKey, PhoneKeys } from './PhoneKeys'
import { callNow, closeTalk, foldDrawer, hangUp, isLive, pressKey, type Talk, toggleMute } from './softphone'
import { TalkClock } from './TalkClock'
import { telephonyQuery } from './telephonyQuery'
import { useCallNotes } from './useCallNotes'
import type { DialQueue } from './useDialQueue'

/** A call while it goes on, and what came of it. */
export function TalkView({ talk, queue }: { talk: Talk; queue: DialQueue }) {
  const { t } = useTranslation('calls')
  const { callId, workspaceId, target, phase, isMuted, problem } = talk
  const [hasPad, setHasPad] = useState(false)
  const [pressed, setPressed] = useState('')
  const isOver = !isLive(talk)
  // Holds for a call that is known but was placed to or came from a number without a contact. Such
  // a call can be given a contact once it is over.
  const isNobodys = talk.isKnown && !target.contactId
  // The logged call is asked for by id just when a contact may still be added to it; in other
  // cases callQuery gets null.
  const { data: logged } = useQuery(callQuery(isOver && isNobodys ? callId : null))
  const addedId = logged?.contact?.id
  // A contact linked after the call comes in through addedId, so name, picture, company and deals
  // appear without the talk itself changing. A contact that the target already had goes first.
  const { data: contact } = useQuery(callContextQuery(target.contactId ?? addedId))
  const { data: { telephony } = {} } = useQuery(telephonyQuery(workspaceId))
  const { notes, setNotes, change } = useCallNotes(callId)
  const number = formatPhoneForDisplay(target.phone)
  // An empty name counts as none here, because of the ||. Then the contact's name is used, and the
  // formatted number last. When the number serves as the name, it is left out of the detail line
  // below.
  const name = target.name || (contact ? contactName(contact) : number)
  const company = contact?.company?.name ?? talk.company
  // Starting and ringing read the same in the head; the clock beside the name tells that it rings.
  const states = {
    starting: t('phone.calling', 'Calling'),
    ringing: t('phone.calling', 'Calling'),
    talking: talk.isRecorded ? t('phone.recorded', 'On the phone · Recorded') : t('phone.onThePhone', 'On the phone'),
    over: t('phone.ended', 'Call ended'),
  }
  const press = (key: string) => {
    // The display keeps the last 16 keys, while each key is sent on its own. After 16 presses a
    // seventeenth pushes the first out of sight, with no effect on what the other end receives.
    setPressed((before) => (before + key).slice(-16))
    pressKey(key)
  }
  // A live call can be folded but not closed, and one that is over can be closed. With a next
  // person in the queue, NextCall takes the place of the usual end keys. Without one, a problem
  // makes calling again the main key, and otherwise Done is. The keypad goes away when the call
  // ends even if hasPad is still true, so that notes and AfterCall get the room. AddCaller is
  // offered where no company is known, and stays once a contact has been added, although that
  // contact may bring a company.
  return (
    <>
      <PhoneHead
        state={states[phase]}
        isLive={phase === 'talking'}
        {...(isOver ? { onClose: closeTalk } : { onFold: foldDrawer })}
      >
        <PhonePartner
          name={name}
          url={contact?.avatar_url}
          detail={company ?? (name === number ? undefined : number)}
          end={<TalkClock talk={talk} />}
        />
        {problem && (
          <p role="alert" className="mt-3 text-sm">
            {problem}
          </p>
        )}
        {phase === 'ringing' && telephony === 'machine' && <OtherEnd number={target.phone} />}
      </PhoneHead>
      <PhoneKeys>
        {isOver && queue.next ? (
          <NextCall talk={talk} queue={queue} />
        ) : isOver ? (
          <>
            <PhoneKey
              icon={Phone}
              label={t('phone.again', 'Call again')}
              look={problem ? 'main' : 'plain'}
              onClick={() => void callNow(t, workspaceId, target)}
            />
            <PhoneKey
              icon={Check}
              label={t('phone.done', 'Done')}
              look={problem ? 'plain' : 'main'}
              onClick={closeTalk}
            />
          </>
        ) : (
          <>
            <PhoneKey
              icon={isMuted ? MicOff : Mic}
              label={isMuted ? t('phone.unmute', 'Unmute') : t('phone.mute', 'Mute')}
              isPressed={isMuted}
              onClick={toggleMute}
            />
            <PhoneKey
              icon={Grip}
              label={t('phone.keys', 'Keys')}
              isPressed={hasPad}
              onClick={() => setHasPad(!hasPad)}
            />
            <PhoneKey icon={PhoneOff} label={t('phone.hangUp', 'Hang up')} look="red" onClick={() => void hangUp()} />
          </>
        )}
      </PhoneKeys>
      <div className="flex min-h-0 flex-1 flex-col overflow-y-auto rounded-lg bg-card md:rounded-none md:bg-transparent">
        {hasPad && !isOver ? (
          <div className="on-ink flex-1 bg-frame px-4 pb-4">
            <output className="heading tnum block h-10 truncate text-center text-xl">{pressed}</output>
            <DialPad onDigit={press} />
          </div>
        ) : (
          <>
            {talk.isUnanswered && telephony === 'machine' && <LeaveMessage callId={callId} />}
            <OpenDeal deals={contact?.deals} dealId={target.dealId} />
            {isOver && isNobodys && (!company || addedId) && (
              <div className="border-b px-4 py-3 empty:hidden">
                <AddCaller phone={target.phone} knownId={addedId} />
              </div>
            )}
            {talk.isKnown && (
              <label className="flex flex-1 flex-col px-4 pt-3 pb-2 text-xs text-muted-foreground">
                {t('phone.notes', 'Notes')}
                <textarea
                  value={notes}
                  onChange={(event) => setNotes(event.target.value)}
                  className="mt-1 min-h-24 w-full flex-1 resize-none bg-transparent text-lg text-foreground outline-none md:text-sm md:leading-6"
                />
              </label>
            )}
            {isOver && talk.isKnown && <AfterCall hasTalked={!problem} onChange={change} />}
          </>
        )}
      </div>
    </>
  )
}

/** In a list of people the next one is a press away. */
function NextCall({ talk, queue }: { talk: Talk; queue: DialQueue }) {
  const { t } = useTranslation('calls')
  // Skipping and calling are left to the queue, which knows who follows. Calling again is offered
  // just after a problem and uses the old target, not the next one. A next person without a name
  // is shown by number.
  const { next, skipNext, callNext } = queue
  return (
    <>
      {talk.problem && (
        <PhoneKey
          icon={Phone}
          label={t('phone.again', 'Call again')}
          onClick={() => void callNow(t, talk.workspaceId, talk.target)}
        />
      )}
      <PhoneKey icon={SkipForward} label={t('queue.skip', 'Skip')} onClick={skipNext} />
      <PhoneKey
        icon={Phone}
        look="main"
        isWide
        label={t('queue.next', 'Next: {{name}}', { name: next?.name ?? next?.phone })}
        onClick={callNext}
      />
    </>
  )
}

/**
 * The deals as callContextQuery returns them: open, not deleted, and the highest value first.
 * OpenDeal relies on that order.
 */
type Deals = { id: string; name: string; value: number | null; currency: string | null; stage: string }[]

function OpenDeal({ deals, dealId }: { deals: Deals | undefined; dealId: string | null | undefined }) {
  const { i18n } = useTranslation('calls')
  const stageName = useStageName()
  const isMobile = useIsMobile()
  // The deal that the call was about goes first. If it is not among the open ones, or none was
  // given, the first deal stands in: with values 900 and 200 and no matching id, the one of 900 is
  // shown. A contact without open deals gets no line.
  const deal = deals?.find(({ id }) => id === dealId) ?? deals?.[0]
  if (!deal) return null
  // A deal without a value is written as 0, and one without a currency as USD. On a small screen
  // the phone covers the page, so following the link must also fold it, or the deal would open
  // unseen.
  return (
    <Link
      to={dealAddress(deal.id)}
      // On a phone the deal lies below.
      onClick={() => isMobile && foldDrawer()}
      className="flex h-16 shrink-0 items-center gap-3 border-b px-4 text-base hover:bg-hover md:h-14 md:text-sm"
    >
      <Handshake size={16} className="shrink-0 text-subtle-foreground" aria-hidden />
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{deal.name}</span>
        <span className="tnum block truncate text-xs text-muted-foreground">
          {writeMoney(deal.value ?? 0, deal.currency ?? 'USD', i18n.language)} · {stageName(deal.stage)}
        </span>
      </span>
      <ChevronRight size={16} className="shrink-0 text-subtle-foreground rtl:-scale-x-100" aria-hidden />
    </Link>
  )
}

/** Where calls stay on this machine, the person can be both ends. */
function OtherEnd({ number }: { number: string }) {
  // The number is encoded because a plus sign in a query string is read as a space; "+1" has to
  // travel as "%2B1". TalkView offers this link while a call rings and telephony is "machine".
  const { t } = useTranslation('calls')
  return (
    <a
      href={`/phones?number=${encodeURIComponent(number)}`}
      target="_blank"
      rel="noreferrer"
      className="mt-3 inline-block text-xs text-primary-text hover:underline"
    >
      {t('phone.openOther', 'Open this phone in another tab')}
    </a>
  )
}
