import { ChevronDown, GripVertical, SlidersHorizontal } from 'lucide-react'
import { type CSSProperties, Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { usePart } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { Popover } from '~/shared/ui/Popover'
import type { Side } from '~/shared/ui/sides'
import { Tooltip } from '~/shared/ui/Tooltip'
import { useCanvasEditor, useRuledPage } from '~/modules/canvas/editor/CanvasEditorContext'
import type { DockEdge } from '~/modules/canvas/editor/dock/chooseDockEdge'
import { useDock } from '~/modules/canvas/editor/dock/useDock'
import type { ToolEntry } from './toolGroup'
import { shownGroups, useToolbarPrefs } from './toolbarPrefs'
import { toolGroupsFor } from './toolGroups'

const ToolChoices = lazyPart(() => import('./ToolChoices').then((file) => file.ToolChoices))

const buttonLook = (isOn: boolean) =>
  classes(
    'touch-target relative flex size-8 items-center justify-center rounded-md',
    'disabled:opacity-40',
    isOn ? 'bg-primary text-primary-foreground' : 'text-foreground/80 hover:bg-hover hover:text-foreground',
  )

type PlaceProps = {
  /** Where there is room beside the bar. */
  side: Side
  /** The template lets nobody add what they put onto a page. */
  isLocked?: boolean
}

function ToolButton({ entry, side, isLocked }: PlaceProps & { entry: ToolEntry }) {
  const { tool, icon: Icon, label, shortcut } = entry
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const isOn = usePart(design.state, (now) => now.tool === tool)
  const name = t(label.key, label.english)
  return (
    <Tooltip text={name} shortcut={shortcut} side={side}>
      <button
        type="button"
        aria-label={name}
        aria-pressed={isOn}
        disabled={isLocked}
        onClick={() => design.update({ tool })}
        className={buttonLook(isOn)}
      >
        <Icon size={18} aria-hidden />
      </button>
    </Tooltip>
  )
}

/** Of tools that belong together the one used last stands on the bar; the arrow beside it opens the others. */
function ToolMenu({ tools, label, side, isLocked }: PlaceProps & { tools: ToolEntry[]; label: string }) {
  const { t } = useTranslation('editor')
  const { design } = useCanvasEditor()
  const tool = usePart(design.state, (now) => now.tool)
  const [last, setLast] = useState(tools[0]?.tool)
  const current = tools.find((entry) => entry.tool === tool)
  // A key chooses a tool, too.
  if (current && current.tool !== last) setLast(current.tool)
  const shown = current ?? tools.find((entry) => entry.tool === last)
  const entries = tools.map((entry) => ({
    label: t(entry.label.key, entry.label.english),
    icon: entry.icon,
    shortcut: entry.shortcut,
    disabled: isLocked,
    onSelect: () => design.update({ tool: entry.tool }),
  }))
  const isUpright = side !== 'top'
  return (
    <div className={classes('flex items-center', isUpright && 'flex-col')}>
      {shown && <ToolButton entry={shown} side={side} isLocked={isLocked} />}
      <DropdownMenu
        side={side}
        align="center"
        entries={entries}
        trigger={
          <button
            type="button"
            aria-label={label}
            title={label}
            className={classes(
              'touch-target relative flex items-center justify-center rounded-sm text-foreground/60 hover:bg-hover hover:text-foreground',
              isUpright ? 'h-3.5 w-8' : 'h-8 w-3.5',
            )}
          >
            <ChevronDown size={12} aria-hidden />
          </button>
        }
      />
    </div>
  )
}

const docks: Record<DockEdge, { side: Side; look: string; style?: CSSProperties }> = {
  bottom: { side: 'top', look: 'bottom-4 left-1/2 -translate-x-1/2' },
  left: {
    side: 'end',
    look: 'top-1/2 -translate-y-1/2 flex-col',
    style: { left: 'calc(0.75rem + var(--safe-area-inset-left))' },
  },
  right: {
    side: 'start',
    look: 'top-1/2 -translate-y-1/2 flex-col',
    style: { right: 'calc(0.75rem + var(--safe-area-inset-right))' },
  },
}

export function ToolBar() {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { design } = editor
  const page = useRuledPage()
  const groups = toolGroupsFor(editor)
  const choices = useToolbarPrefs()
  const { panel, edge, grip } = useDock('canvas-tool-bar')
  const { side, look, style } = docks[edge]
  const isWriting = usePart(design.state, ({ editingId }) => editingId !== undefined)
  const chooseWords = t('tools.choose', 'Choose tools')
  const gripWords = t('tools.move', 'Move the tools to another edge')
  return (
    <div
      ref={panel}
      role="toolbar"
      data-tour="editor-tools"
      aria-label={t('tools.label', 'Tools')}
      style={style}
      className={classes(
        'on-ink absolute flex items-center gap-0.5 rounded-lg p-1 shadow-md',
        // On phones the tools for texts lie there meanwhile.
        isWriting && 'max-md:hidden',
        look,
      )}
    >
      <Tooltip text={gripWords} side={side}>
        <button
          type="button"
          aria-label={gripWords}
          className="touch-target relative flex size-5 cursor-grab touch-none items-center justify-center rounded-sm text-muted-foreground hover:text-foreground active:cursor-grabbing"
          {...grip}
        >
          <GripVertical size={14} className={edge === 'bottom' ? undefined : 'rotate-90'} aria-hidden />
        </button>
      </Tooltip>
      {shownGroups(groups, choices.prefs).map(({ id, label, tools, adds }) => {
        const isLocked = adds !== undefined && !editor.designPermissions.canOnPage(`${adds}_add`, page)
        return label ? (
          <ToolMenu key={id} tools={tools} label={t(label.key, label.english)} side={side} isLocked={isLocked} />
        ) : (
          tools.map((entry) => <ToolButton key={entry.tool} entry={entry} side={side} isLocked={isLocked} />)
        )
      })}
      <Popover
        label={chooseWords}
        side={side}
        align="center"
        trigger={
          <button
            type="button"
            aria-label={chooseWords}
            title={chooseWords}
            className="touch-target relative flex size-5 items-center justify-center rounded-sm text-muted-foreground hover:text-foreground"
          >
            <SlidersHorizontal size={14} aria-hidden />
          </button>
        }
      >
        <Suspense>
          <ToolChoices groups={groups} {...choices} />
        </Suspense>
      </Popover>
    </div>
  )
}
