import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useEditorAdapter } from './editorAdapter'
import { ElementTile } from './ElementTile'
import { iconGroups } from './iconSet'

type Props = {
  wanted: string
  /** In the place of what is chosen, where something is. */
  onReplace?: (type: string, fields: Record<string, unknown>) => void
  /** Something else has the word in its name. */
  isOtherwiseFound?: boolean
}

/** The icons with a word in their names; all of them without one. */
export function IconGroups({ wanted, onReplace, isOtherwiseFound }: Props) {
  const { t } = useTranslation('editor')
  const adapter = useEditorAdapter()
  const groups = iconGroups.map(({ label, names, icons }) => {
    const called = t(names.key, names.english).split(', ')
    const named = icons.map((Icon, index) => ({ Icon, name: called[index] ?? Icon.displayName ?? '' }))
    return { title: t(label.key, label.english), icons: named.filter(({ name }) => name.includes(wanted)) }
  })
  return (
    <>
      {groups.map(({ title, icons }) =>
        icons.length === 0 ? null : (
          <section key={title}>
            <h3 className="pt-4 pb-2 text-xs font-medium text-muted-foreground">{title}</h3>
            <div className="grid grid-cols-[repeat(auto-fill,minmax(44px,1fr))] gap-1">
              {icons.map(({ Icon, name }) => {
                const drawn = (tile: HTMLElement) => ({
                  svgContent: iconDrawing(tile),
                  svgIsFullDocument: true,
                  fill: '#333333',
                  iconName: Icon.displayName,
                  name,
                })
                return (
                  <ElementTile
                    key={name}
                    name={name}
                    onAdd={(tile, place) => adapter.addElement?.('icon', drawn(tile), place)}
                    onReplace={onReplace && ((tile) => onReplace('icon', drawn(tile)))}
                  >
                    <Icon size={22} strokeWidth={2} aria-hidden />
                  </ElementTile>
                )
              })}
            </div>
          </section>
        ),
      )}
      {!isOtherwiseFound && groups.every(({ icons }) => icons.length === 0) && (
        <p className="py-8 text-center text-sm text-muted-foreground">
          {t('icons.none', 'No icon is called “{{search}}”', { search: wanted })}
        </p>
      )}
    </>
  )
}

/** The icon of a tile as a drawing of its own. */
function iconDrawing(tile: HTMLElement): string {
  const icon = tile.querySelector('svg')?.cloneNode(true)
  if (!(icon instanceof SVGElement)) return ''
  for (const name of ['class', 'aria-hidden']) icon.removeAttribute(name)
  icon.setAttribute('width', '96')
  icon.setAttribute('height', '96')
  return new XMLSerializer().serializeToString(icon)
}
