import { quoted } from '~/packages/core/languages/quoted'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useProjectAddress } from '~/shared/editor/projects/openProjectByType'
import { writeSize } from '~/modules/create/services/sizes/pageSize'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { Dialog } from '~/shared/ui/Dialog'
import type { MadeSize } from './makeSizes'

type Props = { made: MadeSize[]; onClose: () => void }

/** The copies in their new sizes, each with the way there and what found no room on it. */
export function MadeSizes({ made, onClose }: Props) {
  const { t, i18n } = useTranslation('editor')
  const { design, productMode, effectiveWorkspaceId } = useCanvasEditor()
  const projectAddress = useProjectAddress()
  const addressOf = (id: string) =>
    design.projectType === 'template'
      ? `/create/editor?template=${id}`
      : projectAddress(id, productMode ?? null, effectiveWorkspaceId)
  const names = ({ leftOver }: MadeSize) =>
    new Intl.ListFormat(i18n.language).format(leftOver.map(({ name }) => quoted(name.slice(0, 40))))
  return (
    <Dialog
      size="lg"
      title={t('resize.made', {
        count: made.length,
        defaultValue_one: 'The copy is ready',
        defaultValue_other: '{{count}} copies are ready',
      })}
      text={t('resize.madeText', 'They lie beside the original.')}
      onClose={onClose}
    >
      <ul className="grid grid-cols-2 gap-4 sm:grid-cols-3">
        {made.map((one) => (
          <li key={one.id} className="min-w-0">
            <a href={addressOf(one.id)} target={`zorvex-${one.id}`} rel="noreferrer" className="group block rounded-md">
              <span className="flex h-44 items-center justify-center rounded-md bg-stage p-3 group-hover:ring-2 group-hover:ring-primary">
                <span
                  inert
                  className="block max-h-full max-w-full overflow-hidden shadow-sm"
                  style={{
                    aspectRatio: one.page.width / one.page.height,
                    [one.page.width > one.page.height ? 'width' : 'height']: '100%',
                  }}
                >
                  <WholePage page={one.page} />
                </span>
              </span>
              <span className="block truncate pt-2 text-sm font-medium group-hover:underline">{one.size.name}</span>
            </a>
            <p className="tnum text-xs text-muted-foreground">{writeSize(one.size, i18n.language)}</p>
            {one.leftOver[0] && (
              <a
                href={`${addressOf(one.id)}&element=${one.leftOver[0].elementId}`}
                target={`zorvex-${one.id}`}
                rel="noreferrer"
                className="block pt-1 text-xs text-amber-text underline"
              >
                {t('resize.noRoom', 'No room for {{names}}', { names: names(one) })}
              </a>
            )}
          </li>
        ))}
      </ul>
    </Dialog>
  )
}
