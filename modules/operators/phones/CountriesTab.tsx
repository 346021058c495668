import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Pencil, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTelecomRegions, type TelecomRegion } from '~/modules/meetings/services/useTelecomRegions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { changeRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { RegionDialog } from './RegionDialog'

/** The countries in which people get numbers and texts. */
export function CountriesTab() {
  const { t } = useTranslation('admin')
  const { regions, isLoading, error, refetch } = useTelecomRegions()
  const [edited, setEdited] = useState<TelecomRegion | 'new'>()
  const data = isLoading || error ? undefined : regions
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
              <RegionRow key={region.id} region={region} onEdit={() => setEdited(region)} />
            ))}
          </ul>
        )}
      </QueryView>
      {edited && <RegionDialog region={edited === 'new' ? undefined : edited} onClose={() => setEdited(undefined)} />}
    </>
  )
}

function RegionRow({ region, onEdit }: { region: TelecomRegion; onEdit: () => void }) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  const { id, is_enabled, default_sender_number: sender } = region
  const country = region.country_name ?? region.country_code
  const toggle = useMutation({
    mutationFn: (isOn: boolean) => changeRow('platform_telecom_regions', id, { is_enabled: isOn }),
    meta: { failureTitle: t('telecomManager.toasts.notToggled', 'Failed to update region status') },
    onSuccess: (_, isOn) => {
      if (isOn && !sender) {
        showToast({
          kind: 'info',
          title: t('telecomManager.toasts.enabledWithoutSenderTitle', 'Region enabled without a default sender'),
          text: t(
            'telecomManager.warnings.senderMissing',
            'SMS verification from {{country}} will fail until you set one or buy a platform number.',
            { country },
          ),
        })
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
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['telecom'] }),
  })
  return (
    <li className="flex items-center gap-3 py-2.5">
      <span aria-hidden>{region.country_emoji}</span>
      <span className="min-w-0 flex-1">
        <span className="block truncate font-medium">{country}</span>
        <span className="text-xs text-muted-foreground">
          {sender ?? t('telecomManager.noSender', 'No sender: texts with codes fail there')}
        </span>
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
