import { Check, FileSpreadsheet } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { AppIconTile } from '~/shared/ui/AppIconTile'
import { classes } from '~/shared/ui/classes'
import { Tag } from '~/shared/ui/Tag'
import { useCustomersOnboardingWizard } from './useCustomersOnboardingWizard'
import { toggled, type Source } from './welcome'

/** Customers can be brought in from there. */
export function ImportSourceCard({ source, index }: { source: Source; index: number }) {
  const { t } = useTranslation('welcome')
  const { data, updateData } = useCustomersOnboardingWizard()
  return (
    <SourceCard
      source={source}
      badge={t('i18n.ready', 'Ready')}
      delay={0.05 + 0.02 * index}
      look="has-checked:border-primary has-checked:ring-primary"
      isChosen={data.importSources.includes(source.id)}
      onToggle={() => updateData({ importSources: toggled(data.importSources, source.id) })}
    />
  )
}

/** The books of a larger company are kept there. */
export function ErpSystemCard({ system, index }: { system: Source; index: number }) {
  const { data, updateData } = useCustomersOnboardingWizard()
  return (
    <SourceCard
      source={system}
      badge="ERP"
      delay={0.05 + 0.03 * index}
      look="has-checked:border-purple has-checked:ring-purple"
      isChosen={data.enterpriseErpSystems.includes(system.id)}
      onToggle={() => updateData({ enterpriseErpSystems: toggled(data.enterpriseErpSystems, system.id) })}
    />
  )
}

type Props = {
  source: Source
  badge: string
  /** In seconds: the cards come one after the other. */
  delay: number
  look: string
  isChosen: boolean
  onToggle: () => void
}

function SourceCard({ source: { id, name, description }, badge, delay, look, isChosen, onToggle }: Props) {
  const { t } = useTranslation('welcome')
  const label = t(name.key, name.english)
  return (
    <label
      style={{ animationDelay: `${delay}s`, animationFillMode: 'backwards' }}
      className={classes(
        'flex animate-fade items-center gap-3 rounded-lg border bg-card p-3 text-sm hover:bg-hover has-checked:ring-1 has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-ring',
        look,
      )}
    >
      <input type="checkbox" className="sr-only" checked={isChosen} onChange={onToggle} />
      {id === 'file' ? (
        <span className="flex size-9 shrink-0 items-center justify-center rounded-md bg-muted text-muted-foreground">
          <FileSpreadsheet size={18} aria-hidden />
        </span>
      ) : (
        <AppIconTile name={label} size={36} />
      )}
      <span className="min-w-0 flex-1">
        <span className="flex items-center gap-2 font-medium">
          {label}
          <Tag>{badge}</Tag>
        </span>
        <span className="block text-xs text-muted-foreground">{t(description.key, description.english)}</span>
      </span>
      {isChosen && <Check size={16} className="shrink-0 text-primary-text" aria-hidden />}
    </label>
  )
}
