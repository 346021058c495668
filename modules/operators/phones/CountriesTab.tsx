/*
 * Lists the countries with phone service and, below them, those that people are waiting for but
 * that have no region yet. Regions and interest come from separate queries and are joined here by
 * country code. A row switches its region on or off directly, while other edits go through a
 * dialog. Changes are followed by invalidating queries under the key 'telecom', so what is shown
 * comes from the database again.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Pencil, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTelecomRegions, type TelecomRegion } from '~/packages/core/phones/useTelecomRegions'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { textConnectionQuery } from '~/modules/operators/services/textConnection'
import { changeRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { callLink } from '~/shared/ui/contactLinks'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { RegionDialog } from './RegionDialog'

/**
 * Kept outside the components so that the tab and the rows below use one key. Since that begins
 * with 'telecom', invalidating this first part alone reaches it too.
 */
const interestQuery = backendQuery(['telecom', 'interest'], () => backendClient.rpc('phone_interest'))
/**
 * The type of one entry in the answer. NonNullable is needed because queryFn is optional in the
 * type of the query options.
 */
type Interest = Awaited<ReturnType<NonNullable<typeof interestQuery.queryFn>>>[number]

/** The countries in which people get numbers and texts. */
export function CountriesTab() {
  const { t } = useTranslation('admin')
  const { regions, isLoading, error, refetch } = useTelecomRegions()
  // Undefined is closed, 'new' an empty dialog, and a region that region being edited.
  const [edited, setEdited] = useState<TelecomRegion | 'new'>()
  // Held back while loading or after an error, so that QueryView is not handed regions that do not
  // come from a finished load.
  const data = isLoading || error ? undefined : regions
  // The empty default lets the countries appear without waiting for this query; if it fails, they
  // are shown without the people waiting.
  const { data: interest = [] } = useQuery(interestQuery)
  // Undefined where nobody waits, and the row then leaves that part out.
  const waitingFor = (code: string) => interest.find(({ country_code }) => country_code === code)
  // Countries that have a region show their interest in its row, so they are removed here. With
  // regions US and DE and interest in DE and FR, only FR is left.
  const wanted = interest.filter(({ country_code: code }) => !regions.some(({ country_code }) => country_code === code))
  return (
    <>
      <div className="flex justify-end pb-3">
        <Button icon={Plus} onClick={() => setEdited('new')}>
          {t('telecomManager.add', 'Add country')}
        </Button>
      </div>
      <QueryView
        query={{ data, isPending: isLoading, error, refetch }}
        errorTitle={t('telecomManager.failed', 'The countries could not be loaded')}
      >
        {() => (
          <ul className="divide-y border-y text-sm">
            {regions.map((region) => (
              <RegionRow
                key={region.id}
                region={region}
                interest={waitingFor(region.country_code)}
                onEdit={() => setEdited(region)}
              />
            ))}
            {wanted.map((one) => (
              <li key={one.country_code} className="grid gap-1 py-2.5">
                <span className="font-medium">{one.country_name ?? one.country_code}</span>
                <Waiting interest={one} />
              </li>
            ))}
          </ul>
        )}
      </QueryView>
      {edited && <RegionDialog region={edited === 'new' ? undefined : edited} onClose={() => setEdited(undefined)} />}
    </>
  )
}

type RegionRowProps = { region: TelecomRegion; interest?: Interest; onEdit: () => void }

function RegionRow({ region, interest, onEdit }: RegionRowProps) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const { id, is_enabled, default_sender_number: sender } = region
  const country = region.country_name ?? region.country_code
  // Undefined until loaded. The comparison with false below matters for that reason: an unknown
  // connection must not be shown as a missing sender.
  const { data: texts } = useQuery(textConnectionQuery)
  // A provider that is connected writes from a number of its own.
  const isMute = !sender && texts?.isConnected === false
  const toggle = useMutation({
    mutationFn: (isOn: boolean) => changeRow('platform_telecom_regions', id, { is_enabled: isOn }),
    meta: { failureTitle: t('telecomManager.toasts.notToggled', 'Failed to update region status') },
    // Runs after the change is saved, so the missing sender is a warning and does not keep the
    // region from being switched on.
    onSuccess: (_, isOn) => {
      if (isOn && isMute) {
        showToast({
          kind: 'info',
          title: t('telecomManager.toasts.enabledWithoutSenderTitle', 'Region enabled without a default sender'),
          text: t(
            'telecomManager.warnings.senderMissing',
            'SMS verification from {{country}} will fail until you set one or buy a platform number.',
            { country },
          ),
        })
        // Without this, the message that the country is live would follow the warning.
        return
      }
      showToast(
        isOn
          ? {
              title: t('telecomManager.toasts.enabled', 'Region enabled'),
              text: t('telecomManager.toasts.isLive', '{{country}} is now live', { country }),
            }
          : {
              title: t('telecomManager.toasts.disabled', 'Region disabled'),
              text: t('telecomManager.toasts.isDisabled', '{{country}} is now disabled', { country }),
            },
      )
    },
    // Also runs after a failure, to return to what is stored. The returned promise keeps the
    // mutation pending during the refetch, and until then the switch shows the requested value;
    // without the return it could jump back to the old one for a moment.
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['telecom'] }),
  })
  return (
    <li className="flex items-center gap-3 py-2.5">
      <span aria-hidden>{region.country_emoji}</span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{country}</span>
        <span className="text-xs text-muted-foreground">
          {sender ??
            (isMute
              ? t('telecomManager.noSender', 'No sender: SMS with codes cannot be sent there')
              : t('telecomManager.usualSender', 'The provider’s default sender'))}
        </span>
        {interest && <Waiting interest={interest} />}
      </span>
      <IconButton icon={Pencil} label={t('telecomManager.edit', 'Edit {{country}}', { country })} onClick={onEdit} />
      <Switch
        hideLabel
        label={country}
        value={toggle.isPending ? toggle.variables : is_enabled === true}
        disabled={toggle.isPending}
        onChange={(isOn) => toggle.mutate(isOn)}
      />
    </li>
  )
}

/** Who waits for numbers of a country. Those who want a call get it from an operator, who says so here. */
function Waiting({ interest: { waiting, calls } }: { interest: Interest }) {
  // The calls arrive as loose JSON, so anything but an array counts as no calls, and the fields of
  // an entry are read through jsonText. The number of people waiting is separate and is shown even
  // when nobody asked for a call.
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // Shared by all people listed for this country, so their buttons show loading together while one
  // is being saved.
  const end = useMutation({
    // The name p_id has to match the parameter of the database function. An error would otherwise
    // come back as part of the answer, so throwOnError is what makes the failure title appear.
    mutationFn: async (p_id: string) => backendClient.rpc('end_phone_interest', { p_id }).throwOnError(),
    meta: { failureTitle: t('telecomManager.notEnded', 'This could not be saved') },
    // Fetches the interest again, after a failure too, so that the people shown match what is
    // stored.
    onSettled: () => queryClient.invalidateQueries({ queryKey: interestQuery.queryKey }),
  })
  return (
    <span className="grid gap-1 text-xs text-muted-foreground">
      {t('telecomManager.waiting', '{{count}} people are waiting for numbers', {
        count: waiting,
        defaultValue_one: '{{count}} person is waiting for a number',
      })}
      {(Array.isArray(calls) ? calls : []).map(jsonObject).map(({ id, name, phone }) => (
        <span key={jsonText(id)} className="flex flex-wrap items-center gap-2">
          {t('telecomManager.callThem', 'Call {{name}}:', { name: jsonText(name) })}
          <a href={callLink(jsonText(phone))} className="tnum text-primary-text hover:underline">
            <bdi>{formatPhoneForDisplay(jsonText(phone))}</bdi>
          </a>
          <Button size="sm" variant="link" loading={end.isPending} onClick={() => end.mutate(jsonText(id))}>
            {t('telecomManager.called', 'Called')}
          </Button>
        </span>
      ))}
    </span>
  )
}
