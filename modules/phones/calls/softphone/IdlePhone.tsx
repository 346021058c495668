import { useQuery } from '@tanstack/react-query'
import { ChevronDown, Delete, Phone, SkipForward } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useAssignedPhoneNumbers } from '~/modules/phones/services/calls/phoneNumbers'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { useOnline } from '~/packages/core/offline/useOnline'
import { normalizeDialNumber, phoneAreaAndTimezone } from '~/packages/core/phones/dialNumber'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { useNow } from '~/shared/ui/useNow'
import { DialPad } from './DialPad'
import { DialQueueList } from './DialQueueList'
import { PhoneHead } from './PhoneHead'
import { PhoneKey } from './PhoneKeys'
import { RecentCalls } from './RecentCalls'
import { callFrom, callNow, foldDrawer, useSoftphone } from './softphone'
import { telephonyQuery } from './telephonyQuery'
import type { DialQueue } from './useDialQueue'

/** The phone before a call: whom one called last, and a number to dial. */
export function IdlePhone({ workspaceId, queue }: { workspaceId: string; queue: DialQueue }) {
  const { t } = useTranslation('calls')
  const [number, setNumber] = useState('')
  const isOnline = useOnline()
  const { numbers, hasNumbers, isLoading } = useAssignedPhoneNumbers()
  const { numberId } = useSoftphone()
  const { data: { telephony, isOpen: isTelephonyOpen } = {} } = useQuery(telephonyQuery(workspaceId))
  const own = numbers.find(({ id }) => id === numberId) ?? numbers[0]
  const homeCountry = countryOfWorkspace(useCurrentWorkspace().currentWorkspace)
  const dialled = normalizeDialNumber(number, { homeCountry, callerCountry: own?.country_code })
  const call = () => number.trim() && void callNow(t, workspaceId, { phone: dialled || number })
  const obstacle =
    (!isOnline && t('phone.offline', 'You are offline. Calls need a connection.')) ||
    (telephony === 'none' && t('phone.notConnected', 'Telephony is not connected')) ||
    (isTelephonyOpen === false && t('phone.notOpen', 'Telephony isn’t open yet for your company'))
  return (
    <>
      <PhoneHead isFlat state={t('phone.title', 'Phone')} onFold={foldDrawer} />
      <div className="mx-2 min-h-0 flex-1 overflow-y-auto rounded-lg bg-card md:mx-0 md:max-h-56 md:flex-none empty:bg-transparent md:rounded-none md:border-b md:bg-transparent md:empty:hidden">
        {queue.next ? <DialQueueList queue={queue} /> : <RecentCalls workspaceId={workspaceId} />}
      </div>
      <form
        onSubmit={(event) => {
          event.preventDefault()
          call()
        }}
        className="on-ink shrink-0 bg-frame px-4 pt-3 pb-[max(1rem,var(--safe-area-inset-bottom))]"
      >
        <div className="flex h-11 items-center gap-2">
          <input
            type="tel"
            aria-label={t('phone.number', 'Number')}
            placeholder={t('phone.number', 'Number')}
            value={number}
            onChange={(event) => setNumber(event.target.value)}
            className="heading tnum min-w-0 flex-1 bg-transparent text-xl text-foreground outline-none placeholder:text-subtle-foreground"
          />
          {number && (
            <IconButton
              icon={Delete}
              label={t('phone.deleteDigit', 'Delete digit')}
              onClick={() => setNumber(number.slice(0, -1))}
            />
          )}
        </div>
        <p className="tnum mb-2 h-4 truncate text-xs text-muted-foreground">
          <DialledPlace number={dialled} />
        </p>
        <DialPad onDigit={(key) => setNumber(number + key)} />
        {queue.next && !number.trim() && !obstacle && hasNumbers ? (
          <div className="mt-3 flex gap-2">
            <PhoneKey icon={SkipForward} label={t('queue.skip', 'Skip')} onClick={queue.skipNext} />
            <PhoneKey
              icon={Phone}
              look="main"
              isWide
              label={t('queue.next', 'Next: {{name}}', { name: queue.next.name ?? queue.next.phone })}
              onClick={queue.callNext}
            />
          </div>
        ) : (
          <button
            type="submit"
            disabled={!number.trim() || Boolean(obstacle) || !hasNumbers}
            className="mt-3 flex h-12 w-full items-center justify-center gap-2 rounded-md bg-primary text-base font-medium text-primary-foreground hover:bg-primary-hover disabled:opacity-50 md:h-10 md:text-sm"
          >
            <Phone size={16} aria-hidden />
            {t('phone.call', 'Call')}
          </button>
        )}
        <div className="mt-3 text-center text-xs text-muted-foreground">
          {own && (
            <DropdownMenu
              trigger={
                <button type="button" disabled={numbers.length < 2} className="rounded-xs">
                  {t('phone.from', 'From')}{' '}
                  <bdi className="tnum font-medium text-foreground">{formatPhoneForDisplay(own.phone_number)}</bdi>
                  {numbers.length > 1 && <ChevronDown size={14} className="ms-1 inline" aria-hidden />}
                </button>
              }
              entries={numbers.map(({ id, phone_number }) => ({
                label: formatPhoneForDisplay(phone_number),
                onSelect: () => callFrom(id),
              }))}
            />
          )}
          {!own && !isLoading && (
            <Link to="/customers/calls?openCallSettings=1" onClick={foldDrawer} className="text-primary-text">
              {t('i18n.noPhoneNumberAssigned', 'No phone number assigned')}
            </Link>
          )}
          {obstacle ? (
            <output className="mt-1 block">{obstacle}</output>
          ) : (
            telephony === 'machine' && (
              <a href="/phones" target="_blank" rel="noreferrer" className="mt-1 block hover:underline">
                {t('phone.staysHere', 'Calls stay on this machine')}
              </a>
            )
          )}
        </div>
      </form>
    </>
  )
}

/** Where the number rings as it will be dialled, and how late it is there. */
function DialledPlace({ number }: { number: string }) {
  const { t, i18n } = useTranslation('calls')
  const now = useNow()
  const area = phoneAreaAndTimezone(number)
  if (!area?.clock) return null
  const time = now.toLocaleTimeString(i18n.language, { timeStyle: 'short', timeZone: area.clock })
  return <>{t('phone.there', '{{number}} · {{time}} there', { number, time })}</>
}
