import { text, type Text } from '~/packages/core/text'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PartStyle } from '~/shared/builder/parts/usePartStyle'
import { Tag } from '~/shared/ui/Tag'
import { ClearButton, PanelSection } from './fields'

const names: Record<string, Text | undefined> = {
  'font-size': text('builder:look.size', 'Size'),
  'font-weight': text('builder:look.weight', 'Weight'),
  'font-family': text('builder:look.font', 'Font'),
  'text-align': text('builder:look.align', 'Alignment'),
  color: text('builder:look.color', 'Text color'),
  'background-color': text('builder:look.fill', 'Fill'),
  'background-image': text('builder:look.gradient', 'Gradient'),
  'grid-template-columns': text('builder:look.columns', 'Columns'),
  'column-gap': text('builder:look.gap', 'Gap'),
  'row-gap': text('builder:look.rowGap', 'Gap between rows'),
  'padding-top': text('builder:look.top', 'Top'),
  'padding-bottom': text('builder:look.bottom', 'Bottom'),
  'padding-left': text('builder:look.spaceLeft', 'Space on the left'),
  'padding-right': text('builder:look.spaceRight', 'Space on the right'),
  'margin-bottom': text('builder:look.below', 'Below'),
  width: text('builder:look.width', 'Width'),
  'border-radius': text('builder:look.corners', 'Corners'),
  display: text('builder:look.hidden', 'Hidden'),
}

const wordOf = (value: string) => /repeat\((\d+)/.exec(value)?.[1] ?? value.replace(/px$/, '')

/** What differs on the phone from the desktop, and the way back to that. */
export function PhoneSection({ style }: { style: PartStyle }) {
  const { t } = useTranslation('builder')
  const differing = Object.entries(style.own('mobile')).filter(([name]) => !name.startsWith('__'))
  if (differing.length === 0) return null
  return (
    <PanelSection title={t('look.phone', 'On the phone')} end={<Tag>{t('look.differs', 'Differs')}</Tag>}>
      <ul className="grid gap-1.5">
        {differing.map(([name, value]) => {
          const known = names[name]
          const label = known ? t(known.key, known.english) : name
          return (
            <li key={name} className="flex h-7 items-center gap-2 rounded-md bg-muted ps-2.5 pe-0.5 text-sm">
              <span className="text-xs text-muted-foreground">{label}</span>
              <span className="min-w-0 flex-1 truncate">{wordOf(value)}</span>
              <ClearButton label={label} onClear={() => style.set({ [name]: '' }, 'mobile')} />
            </li>
          )
        })}
      </ul>
    </PanelSection>
  )
}
