import { ArrowDown, ArrowUp, Globe, Lock, Plus, Trash2 } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { referencesOf, type PortalBlock, type PortalSection, type PortalZone } from '~/packages/core/portals/portal'
import { jsonText } from '~/packages/db/jsonObject'
import type { BlockType } from '~/modules/brand/portals/blockNames'
import { newSection } from '~/modules/brand/portals/newSections'
import { useObservable } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Popover } from '~/shared/ui/Popover'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { blockKindOf, blockKinds } from './blockKinds'
import { usePortalEditor } from './portalEditor'
import { SectionPresetCard } from './SectionPresetCard'

/** All that stands on the portal, by who sees it. Between two entries another one can be put. */
export function SectionsPanel() {
  const { content } = usePortalEditor()
  const { zones } = useObservable(content)
  return (
    <div className="min-h-0 overflow-y-auto px-2 pb-8">
      {zones.map((zone) => (
        <ZoneEntries key={zone.id} zone={zone} />
      ))}
    </div>
  )
}

function ZoneEntries({ zone }: { zone: PortalZone }) {
  const { t } = useTranslation('portals')
  const { content } = usePortalEditor()
  const isFirst = zone.zone_type === 'public'
  const { audience_mode } = useObservable(content)
  // Of a portal for invited people nobody else sees anything.
  const isPublic = isFirst && audience_mode !== 'private'
  const Icon = isPublic ? Globe : Lock
  const name = isPublic
    ? t('navigator.public', 'Public')
    : isFirst
      ? t('navigator.page', 'Page')
      : t('navigator.members', 'Members')
  return (
    <section aria-label={name} className="pt-2">
      <h3 className="flex h-9 items-center gap-2 px-2 text-sm text-muted-foreground">
        <Icon size={14} aria-hidden />
        <span className="flex-1 font-medium">{name}</span>
        <span className="text-xs">
          {isPublic ? t('navigator.everybody', 'Everybody') : t('navigator.invited', 'Team and invited')}
        </span>
      </h3>
      {zone.sections.map((section, place) => (
        <div key={section.id}>
          <InsertLine zone={zone} place={place} />
          {section.blocks.map((block) => (
            <NavigatorEntry key={block.id} section={section} block={block} />
          ))}
        </div>
      ))}
      <InsertLine zone={zone} place={zone.sections.length} isLast />
    </section>
  )
}

type LineProps = { zone: PortalZone; place: number; isLast?: boolean }

/** The place between two entries. At the end of a zone it can always be seen. */
function InsertLine({ zone, place, isLast }: LineProps) {
  const { t } = useTranslation('portals')
  const { addSection } = usePortalEditor()
  const label = t('navigator.insert', 'Add section')
  const hasRoomBeside = useMatchMedia('(min-width: 48rem)')
  const trigger = isLast ? (
    <button
      type="button"
      className="mt-1 flex h-9 w-full items-center gap-2.5 rounded-md px-2 text-sm text-muted-foreground hover:bg-hover hover:text-foreground"
    >
      <Plus size={16} aria-hidden />
      {label}
    </button>
  ) : (
    <button
      type="button"
      aria-label={label}
      className="group/line relative z-sticky -my-1.5 flex h-3 w-full items-center justify-center opacity-0 hover:opacity-100 focus-visible:opacity-100 data-[state=open]:opacity-100 pointer-coarse:my-0 pointer-coarse:h-6 pointer-coarse:opacity-60"
    >
      <span className="absolute inset-x-2 h-0.5 rounded-full bg-primary pointer-coarse:hidden" />
      <span className="relative flex size-5 items-center justify-center rounded-full bg-primary text-primary-foreground ring-2 ring-card">
        <Plus size={14} aria-hidden />
      </span>
    </button>
  )
  return (
    <Popover label={label} side={hasRoomBeside ? 'end' : 'top'} align="start" trigger={trigger}>
      {(close) => (
        <PresetChoice
          onPick={(section) => {
            addSection(zone.id, place, section)
            close()
          }}
        />
      )}
    </Popover>
  )
}

function PresetChoice({ onPick }: { onPick: (section: PortalSection) => void }) {
  const { t } = useTranslation('portals')
  return (
    <div className="-m-2 grid grid-cols-2 gap-1">
      {(Object.keys(blockKinds) as BlockType[]).map((type) => (
        <SectionPresetCard key={type} opt={type} onPick={() => onPick(newSection(type, t))} />
      ))}
    </div>
  )
}

function NavigatorEntry({ section, block }: { section: PortalSection; block: PortalBlock }) {
  const { t } = useTranslation('portals')
  const { selected, content, moveSection, removeSection } = usePortalEditor()
  const isSelected = useObservable(selected) === block.id
  const { name: portalName, zones } = useObservable(content)
  const kind = blockKindOf(block.block_type)
  const type = kind ? t(kind.label.key, kind.label.english) : section.title
  const label = jsonText(block.content.heading) || (block.block_type === 'hero' ? portalName : type)
  const Icon = kind?.icon ?? Plus
  const count = referencesOf(block).length
  const order = zones.flatMap(({ sections }) => sections)
  const isFirst = order[0]?.id === section.id && zones[0]?.sections.length !== 0
  const isLast = order.at(-1)?.id === section.id && zones.at(-1)?.sections.length !== 0
  const press = (event: KeyboardEvent) => {
    const step = event.altKey ? ({ ArrowUp: -1, ArrowDown: 1 } as const)[event.key as 'ArrowUp'] : undefined
    if (!step) return
    event.preventDefault()
    moveSection(section.id, step)
  }
  return (
    <div
      className={classes(
        'flex min-h-11 items-center gap-1 rounded-md pe-1',
        isSelected ? 'bg-primary-soft' : 'hover:bg-hover',
      )}
    >
      <button
        type="button"
        aria-pressed={isSelected}
        onClick={() => selected.set(block.id)}
        onKeyDown={press}
        className="ring-inset-focus flex min-w-0 flex-1 items-center gap-2.5 rounded-md px-2 py-1 text-start"
      >
        <Icon
          size={16}
          aria-hidden
          className={classes('shrink-0', isSelected ? 'text-primary-text' : 'text-muted-foreground')}
        />
        <span className="min-w-0">
          <span className="block truncate text-sm font-medium">{label}</span>
          <span className="block truncate text-xs text-muted-foreground">
            {type !== label ? type : count > 0 ? t('navigator.count', '{{count}} chosen', { count }) : ''}
          </span>
        </span>
      </button>
      <MoreMenu
        size="sm"
        name={label}
        entries={[
          {
            label: t('moveUp', 'Move up'),
            icon: ArrowUp,
            shortcut: '⌥↑',
            disabled: isFirst,
            onSelect: () => moveSection(section.id, -1),
          },
          {
            label: t('moveDown', 'Move down'),
            icon: ArrowDown,
            shortcut: '⌥↓',
            disabled: isLast,
            onSelect: () => moveSection(section.id, 1),
          },
          'line',
          {
            label: t('removeSection', 'Remove section'),
            icon: Trash2,
            danger: true,
            onSelect: () => removeSection(section.id),
          },
        ]}
      />
    </div>
  )
}
