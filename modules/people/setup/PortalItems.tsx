/*
 * Shows one switch for each entry of portalItems, so a new entry there appears here without a
 * change. A switch reads its state from usePortalItems and sends back only its own item.
 */
import { portalItems, usePortalItems, type PortalItem } from '~/modules/people/services/portalItems'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Switch } from '~/shared/ui/Switch'

/** What everybody finds on My HR. */
export function PortalItems() {
  const { t } = useTranslation('hrSetup')
  // While one change is being saved, saving disables all the switches, so a second change cannot
  // start from here before the first has ended.
  const { isItemVisible, updateVisibility, saving } = usePortalItems()
  return (
    <div className="grid gap-4">
      <p className="text-sm text-muted-foreground">
        {t('portal.text', 'What people find in My HR. What is switched off is hidden for everybody')}
      </p>
      <div className="grid gap-3 rounded-lg border bg-card p-4">
        {(Object.keys(portalItems) as PortalItem[]).map((item) => (
          <Switch
            key={item}
            label={t(portalItems[item].key, portalItems[item].english)}
            value={isItemVisible(item)}
            disabled={saving}
            onChange={(isShown) => updateVisibility({ [item]: isShown })}
          />
        ))}
      </div>
    </div>
  )
}
