/*
 * Draws menu items as rows of label, address and eye button, from state that its caller holds. The
 * component keeps nothing itself: it asks `isHidden` for each item, and a press on the eye reports
 * the wish through `onShow`. A row changes its look only once the caller renders it again with a
 * new answer from `isHidden`.
 */
import { Eye, EyeOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuItem } from './apps'

export type SwitchedApps = {
  enabled: ReadonlySet<string>
  core: ReadonlySet<string>
  /** Since when an app is off. */
  offSince: (appId: string) => string | undefined
  isBusy: boolean
  /** Others only look. */
  mayChange: boolean
  isHidden: (navItemId: string) => boolean
  onToggle: (appId: string, isOn: boolean) => void
  /**
   * `isShown` is the state wanted after the press. The eye passes the present `isHidden` for it: a
   * hidden item sends true, a visible one sends false.
   */
  onShow: (navItemId: string, isShown: boolean) => void
}

/** Menu items with their addresses. An eye shows or hides each, once that is saved. */
export function MenuItems({ items, state }: { items: MenuItem[]; state: SwitchedApps }) {
  const { t } = useTranslation('admin')
  return (
    <ul className="text-sm">
      {items.map(({ id, label, href }) => {
        const isHidden = state.isHidden(id)
        return (
          <li key={id} className="flex h-9 items-center gap-3 pe-0.5 pointer-coarse:h-11">
            <span className={classes('w-40 shrink-0 truncate', isHidden && 'text-muted-foreground')}>{label}</span>
            <span className="min-w-0 flex-1 truncate text-xs text-muted-foreground">{href}</span>
            {isHidden && <span className="text-xs text-muted-foreground">{t('apps.hidden', 'Hidden')}</span>}
            <IconButton
              size="sm"
              icon={isHidden ? EyeOff : Eye}
              label={
                isHidden
                  ? t('apps.showItem', 'Show {{name}}', { name: label })
                  : t('apps.hideItem', 'Hide {{name}}', { name: label })
              }
              disabled={!state.mayChange}
              onClick={() => state.onShow(id, isHidden)}
            />
          </li>
        )
      })}
    </ul>
  )
}
