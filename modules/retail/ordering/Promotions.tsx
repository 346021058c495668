/*
 * Lists the promotions of a store and lets a manager add, switch, email and remove them. The list
 * is read from the store prop, and changes go out through the mutations of usePromotions. A preset
 * is saved with one press, while a promotion of one's own goes through the dialog first. One clock
 * value serves both the presets and the mark on promotions that are running, each worked out in
 * the venue's zone.
 */
import { writePercent } from '~/packages/core/languages/writePercent'
import { Mail, Percent, Plus, Trash2 } from 'lucide-react'
import { useState } from 'react'
import type { Store } from '~/modules/retail/services/store/storeData'
import type { Venue } from '~/modules/retail/services/venue'
import { zoneOf } from '~/modules/retail/services/venueDay'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isPromotionActive } from '~/packages/core/ordering/promotions'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Switch } from '~/shared/ui/Switch'
import { Tag } from '~/shared/ui/Tag'
import { useNow } from '~/shared/ui/useNow'
import { PromotionDialog } from './PromotionDialog'
import { promotionPreset, promotionPresets, promotionScheduleLabel } from './promotionForm'
import { usePromotions } from './usePromotions'

/** Offers and peak times of the store, with their days in words. */
export function Promotions({ venue, store, isManager }: { venue: Venue; store: Store; isManager: boolean }) {
  const { t, i18n } = useTranslation('ordering')
  // keep saves new promotions and changed ones alike: the presets, the dialog and the switch all
  // go through it. They share its pending state too, which the dialog shows as isSaving.
  const { keep, remove, blast } = usePromotions(venue)
  // The dialog is mounted only while this is true, so closing it also drops the component and the
  // state it holds.
  const [isAdding, setAdding] = useState(false)
  const now = useNow()
  // No copy is kept here: a change shows in the list once the parent passes a store that contains
  // it.
  const { promotions } = store
  // Built anew on each render, so the presets follow the clock and the language. The result keeps
  // the order of promotionPresets, which lets the buttons below take their key by index: the
  // preset at place 2 belongs to promotionPresets[2].
  const presets = promotionPresets.map((key) => promotionPreset(key, t, now, zoneOf(venue)))
  // The catch on a preset keeps a failed save from ending as an unhandled rejection. The dialog
  // closes itself in onSuccess, so after a failure it stays open with what was typed. Emailing is
  // offered for discounts only and needs an active promotion and an open store; comparing
  // blast.variables with the id makes just the row being sent show as loading. The switch sends
  // the whole promotion back with only active replaced.
  return (
    <div className="max-w-form">
      {isManager && (
        <div className="flex flex-wrap gap-2">
          {presets.map((preset, place) => (
            <Button
              key={promotionPresets[place]}
              size="sm"
              icon={Plus}
              loading={false}
              onClick={() => keep.mutateAsync(preset).catch(() => undefined)}
            >
              {preset.name}
            </Button>
          ))}
          <Button size="sm" variant="ghost" onClick={() => setAdding(true)}>
            {t('promos.own', 'Your own…')}
          </Button>
        </div>
      )}
      {promotions.length === 0 ? (
        <EmptyState
          icon={Percent}
          title={t('promos.none', 'No promotions yet')}
          text={t('promos.noneText', 'Bring guests in at quiet times, or charge more when it is full')}
        />
      ) : (
        <ul className="mt-4 divide-y rounded-lg border bg-card">
          {promotions.map((promotion) => (
            <li key={promotion.id} className="flex flex-wrap items-center gap-x-3 gap-y-2 px-4 py-3 text-sm">
              <div className="min-w-48 flex-1">
                <p className="flex items-center gap-2 font-medium">
                  {promotion.name}
                  <Tag color={promotion.type === 'peak' ? 'amber' : 'green'}>
                    {promotion.type === 'peak' ? '+' : '−'}
                    {writePercent(promotion.percent, i18n.language)}
                  </Tag>
                  {isPromotionActive(promotion, now, zoneOf(venue)) && <Tag color="blue">{t('promos.now', 'Now')}</Tag>}
                </p>
                <p className="text-muted-foreground">{promotionScheduleLabel(promotion, t, i18n.language)}</p>
              </div>
              {isManager && (
                <span className="flex items-center gap-1">
                  {promotion.type === 'discount' && (
                    <Button
                      size="sm"
                      variant="ghost"
                      icon={Mail}
                      loading={blast.isPending && blast.variables === promotion.id}
                      disabled={!promotion.active || !store.is_open}
                      onClick={() => blast.mutate(promotion.id)}
                    >
                      {t('promos.email', 'Email it')}
                    </Button>
                  )}
                  <Switch
                    hideLabel
                    label={t('promos.active', '{{name}} is on', { name: promotion.name })}
                    value={promotion.active}
                    onChange={(active) => keep.mutate({ ...promotion, active })}
                  />
                  <IconButton
                    icon={Trash2}
                    label={t('promos.remove', 'Remove {{name}}', { name: promotion.name })}
                    onClick={() => remove.mutate(promotion)}
                  />
                </span>
              )}
            </li>
          ))}
        </ul>
      )}
      {isAdding && (
        <PromotionDialog
          onClose={() => setAdding(false)}
          isSaving={keep.isPending}
          onAdd={(promotion) => keep.mutate(promotion, { onSuccess: () => setAdding(false) })}
        />
      )}
    </div>
  )
}
