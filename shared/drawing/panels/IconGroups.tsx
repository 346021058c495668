import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useEditorAdapter } from './editorAdapter'
import { iconGroups } from './iconSet'

/** The icons with a word in their names; all of them without one. */
export function IconGroups({ wanted }: { wanted: string }) {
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
            <div className="grid grid-cols-6 gap-1">
              {icons.map(({ Icon, name }) => (
                <button
                  key={name}
                  type="button"
                  title={name}
                  aria-label={name}
                  className="flex aspect-square items-center justify-center rounded-md text-foreground/80 hover:bg-hover hover:text-foreground"
                  onClick={({ currentTarget }) =>
                    adapter.addElement?.('icon', {
                      svgContent: iconDrawing(currentTarget),
                      svgIsFullDocument: true,
                      fill: '#333333',
                      iconName: Icon.displayName,
                      name,
                    })
                  }
                >
                  <Icon size={22} strokeWidth={2} aria-hidden />
                </button>
              ))}
            </div>
          </section>
        ),
      )}
      {groups.every(({ icons }) => icons.length === 0) && (
        <p className="py-8 text-center text-sm text-muted-foreground">
          {t('icons.none', 'No icon is called “{{search}}”', { search: wanted })}
        </p>
      )}
    </>
  )
}

/** The icon of a button as a drawing of its own. */
function iconDrawing(button: HTMLElement): string {
  const icon = button.querySelector('svg')?.cloneNode(true)
  if (!(icon instanceof SVGElement)) return ''
  for (const name of ['class', 'aria-hidden']) icon.removeAttribute(name)
  icon.setAttribute('width', '96')
  icon.setAttribute('height', '96')
  return new XMLSerializer().serializeToString(icon)
}
