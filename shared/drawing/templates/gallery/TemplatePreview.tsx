import { ChevronLeft, ChevronRight, X } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { IconButton } from '~/shared/ui/IconButton'
import { Sheet } from '~/shared/ui/Sheet'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { TemplatePages } from './TemplatePages'
import { useTemplateFacts } from './useTemplateFacts'

type Props = {
  template: Pick<CanvasTemplate, 'id' | 'name' | 'original' | 'page_count'>
  /** Those before and after it in the list. */
  previous?: { id: string }
  next?: { id: string }
  onOpen: (id: string) => void
  actions: ReactNode
  /** In place of its size and pages, and of its pages as those of a design. */
  facts?: string
  children?: ReactNode
}

/** A template with all its pages: beside the list where there is room, else over it. */
export function TemplatePreview({ template, previous, next, onOpen, actions, facts: told, children }: Props) {
  const { t } = useTranslation('templates')
  const hasRoom = useMatchMedia('(min-width: 1280px)')
  const usual = useTemplateFacts(template)
  const facts = told ?? usual
  const close = () => onOpen('')
  const turn = (label: string, icon: typeof ChevronLeft, to?: { id: string }) => (
    <IconButton icon={icon} iconSize={18} label={label} disabled={!to} onClick={() => to && onOpen(to.id)} />
  )
  const turning = (
    <>
      {turn(t('previous', 'Previous template'), ChevronLeft, previous)}
      {turn(t('next', 'Next template'), ChevronRight, next)}
    </>
  )
  const pages = (
    <div className="min-h-full bg-stage px-6 py-6 sm:px-10">
      {children ?? <TemplatePages key={template.id} id={template.id} />}
    </div>
  )
  if (!hasRoom) {
    return (
      <Sheet title={template.name} onClose={close} actions={turning} footer={actions}>
        {facts && <p className="tnum border-b px-4 py-2 text-xs text-muted-foreground">{facts}</p>}
        {pages}
      </Sheet>
    )
  }
  return (
    <aside aria-label={template.name} className="flex w-[440px] shrink-0 flex-col border-s bg-background">
      <header className="flex h-14 shrink-0 items-center gap-1 border-b ps-5 pe-3">
        <div className="min-w-0 flex-1">
          <h2 className="truncate text-sm font-semibold">{template.name}</h2>
          <p className="tnum truncate text-xs text-muted-foreground">{facts}</p>
        </div>
        {turning}
        <IconButton icon={X} iconSize={18} label={t('common:close', 'Close')} onClick={close} />
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto">{pages}</div>
      {actions && (
        <footer className="flex shrink-0 gap-2 border-t p-4 [&>[data-variant=primary]]:flex-1">{actions}</footer>
      )}
    </aside>
  )
}
