/*
 * Draws one link whose words, icon and target depend on how far the setup has come. The stored
 * 'brain_setup' settings become a state, and setupStatusCard turns that state into the content;
 * nothing is decided here beyond how to draw it.
 */
import { ArrowRight, BrainCircuit, RefreshCw } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { Day } from '~/shared/ui/Day'
import { setupStateOf, setupStatusCard } from './setupStatusCard'

/** Leads to the questions by which the AI learns the business, or learns what has changed. */
export function SetupCard() {
  const { t } = useTranslation('profile')
  const { settings } = useWorkspaceSettings('brain_setup')
  // The words come as pairs of key and English text and are translated only here, where the hook
  // is at hand. Badge and date may be missing, and their elements are then left out.
  const { title, description, detail, icon, badge, lastUpdated, path } = setupStatusCard(setupStateOf(settings))
  // Any icon name other than 'refresh' gets the brain.
  const Icon = icon === 'refresh' ? RefreshCw : BrainCircuit
  return (
    <Link
      data-ai
      to={path}
      className="flex items-center gap-3 rounded-lg border bg-card px-4 py-3 text-sm transition-colors duration-fast hover:bg-hover"
    >
      <span className="grid size-9 shrink-0 place-items-center rounded-md bg-purple-soft text-purple-text">
        <Icon size={20} aria-hidden />
      </span>
      <span className="min-w-0 flex-1">
        {badge && <span className="block text-xs font-medium text-purple-text">{t(badge.key, badge.english)}</span>}
        <span className="block font-semibold">{t(title.key, title.english)}</span>
        <span className="block text-muted-foreground">{t(description.key, description.english)}</span>
      </span>
      <span className="shrink-0 text-end text-xs text-muted-foreground max-sm:hidden">
        <span className="block">{t(detail.key, detail.english)}</span>
        {lastUpdated && <Day value={lastUpdated} />}
      </span>
      <ArrowRight size={16} aria-hidden className="shrink-0 text-muted-foreground rtl:-scale-x-100" />
    </Link>
  )
}
