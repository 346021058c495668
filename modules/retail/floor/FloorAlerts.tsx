import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useTableRefresh } from '~/shared/live/useTableRefresh'
import { changeRow } from '~/shared/records/changeRow'
import { Button } from '~/shared/ui/Button'
import { FloorAlertCard } from './FloorAlertCard'
import type { FloorAlert } from './floorData'

/** Two of them beside each other, the others behind a button. Their place closes when none is left. */
export function FloorAlerts({ alerts, onTable }: { alerts: FloorAlert[]; onTable: (id: string) => void }) {
  const { t } = useTranslation('retail')
  const refresh = useTableRefresh()
  const [isWhole, setWhole] = useState(false)
  if (alerts.length === 0) return null
  const shown = isWhole ? alerts : alerts.slice(0, 2)
  const acknowledge = async (id: string) => {
    await changeRow('epos_floor_alerts', id, { acknowledged_at: new Date().toISOString() })
    await refresh('epos_floor_alerts')
  }
  return (
    <div className="grid shrink-0 items-center gap-3 px-4 pt-1 pb-4 md:px-6 lg:grid-cols-2">
      {shown.map((alert) => (
        <FloorAlertCard
          key={alert.id}
          alert={alert}
          onAcknowledge={() => void acknowledge(alert.id)}
          onTableClick={() => alert.table_id && onTable(alert.table_id)}
        />
      ))}
      {alerts.length > 2 && (
        <div>
          <Button variant="ghost" onClick={() => setWhole(!isWhole)}>
            {isWhole ? t('alert.fewer', 'Fewer') : t('alert.more', '{{count}} more', { count: alerts.length - 2 })}
          </Button>
        </div>
      )}
    </div>
  )
}
