import { SlidersHorizontal } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MenuItem } from '~/shared/ui/menuEntries'
import type { EditorPanel } from './editorPanel'
import { NoticeDot } from './SidebarRail'

type Props = {
  panels: EditorPanel[]
  onPanel: (id: string) => void
  onInspect?: () => void
  /** What can be done with the chosen part, in place of all else. */
  acts?: MenuItem[]
}

/** No narrower than its longest word. */
const button =
  'flex w-min shrink-0 grow basis-auto flex-col items-center justify-center gap-0.5 text-2xs text-muted-foreground hover:text-foreground'

/** On two lines where they need them. */
const words = 'line-clamp-2 max-w-full px-0.5 leading-3'

// Where there are many, half of one peeks in, to show that the bar scrolls.
const panelWidth = 'min-w-[min(23%,4.6rem)]'
const actWidth = 'min-w-[4.2rem]'
const row =
  'flex min-w-0 flex-1 overflow-x-auto [mask-image:linear-gradient(to_right,#000_calc(100%-1.5rem),transparent)] pe-6 [scrollbar-width:none] rtl:[mask-image:linear-gradient(to_left,#000_calc(100%-1.5rem),transparent)]'

/** On small screens the panels open as sheets from here. */
export function PhoneBar({ panels, onPanel, onInspect, acts }: Props) {
  const { t } = useTranslation('editor')
  const bar = useRef<HTMLElement>(null)
  useEffect(() => {
    const { style } = document.documentElement
    // News stands above it, as it does above the bar of other pages.
    style.setProperty('--shell-tabbar-h', `calc(${bar.current?.offsetHeight ?? 0}px + var(--safe-area-inset-bottom))`)
    return () => void style.removeProperty('--shell-tabbar-h')
  }, [])
  return (
    <nav ref={bar} aria-label={t('panels.label', 'Panels')} className="on-ink flex h-tabbar shrink-0 md:hidden">
      {acts ? (
        <div key="acts" className={row}>
          {acts.map(({ icon: Icon, label, disabled, onSelect }) => (
            <button
              key={label}
              type="button"
              disabled={disabled}
              onClick={onSelect}
              className={`${button} ${actWidth}`}
            >
              {Icon && <Icon size={20} aria-hidden />}
              <span className={words}>{label}</span>
            </button>
          ))}
        </div>
      ) : (
        <div key="panels" className={row}>
          {panels.map(({ id, icon: Icon, label, notice, Content }, index) => (
            <button
              key={id}
              data-tour={index === 0 ? 'editor-panels' : undefined}
              type="button"
              onPointerDown={Content.preload}
              onClick={() => onPanel(id)}
              className={`${button} ${panelWidth}`}
            >
              <span className="relative">
                <Icon size={20} aria-hidden />
                {notice && <NoticeDot />}
              </span>
              <span className={words}>{t(label.key, label.english)}</span>
              {notice && <span className="sr-only">{t(notice.key, notice.english)}</span>}
            </button>
          ))}
        </div>
      )}
      {onInspect && !acts && (
        <button
          type="button"
          data-tour="editor-properties"
          onClick={onInspect}
          className={`${button} min-w-18 grow-0 border-s px-0.5`}
        >
          <SlidersHorizontal size={20} aria-hidden />
          <span className={words}>{t('inspector.label', 'Properties')}</span>
        </button>
      )}
    </nav>
  )
}
