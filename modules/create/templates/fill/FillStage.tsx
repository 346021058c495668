import { memo, useDeferredValue } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { framedPage } from '~/shared/drawing/page/framedPage'
import { WholePage } from '~/shared/drawing/page/WholePage'
import { WhenSeen } from '~/shared/ui/WhenSeen'
import type { FillDraft } from './fillData'
import { FilledPage } from './FilledPage'
import { type FilledIn, filledPage, type Filling, type OpenedTemplate } from './filledTemplate'
import { FillPageStrip, type StripPage } from './FillPageStrip'
import { useFittedPage } from './useFittedPage'

type ThumbProps = { template: OpenedTemplate; place: number; filling: Filling }

const Drawn = memo(function Drawn({ filled }: { filled: FilledIn }) {
  const page = useFittedPage(filled)
  return <WholePage page={framedPage(page)} />
})

/** A small page. It follows what is typed once there is time for it. */
const Thumb = memo(function Thumb({ template, place, filling }: ThumbProps) {
  const filled = filledPage(template, filling, place)
  return filled ? <Drawn filled={filled} /> : null
})

export type ShownPage = { templateId: string; place: number }

type Props = {
  templates: OpenedTemplate[]
  filling: Filling
  draft: FillDraft
  shown: ShownPage | undefined
  /** The elements of the open page that take what is typed. */
  marked: string[]
  onShow: (page: ShownPage) => void
  onLeaveOut: (templateId: string, places: number[]) => void
}

/** The page that is looked at, as it will be made, over the strip of all pages. On phones the strip is all there is room for. */
export function FillStage({ templates, filling, draft, shown, marked, onShow, onLeaveOut }: Props) {
  const { t } = useTranslation('templates')
  const later = useDeferredValue(filling)
  const places = templates.flatMap((template) =>
    template.content.pages.map((page, place) => ({ template, page, place, templateId: template.id })),
  )
  const at = Math.max(
    0,
    places.findIndex(({ templateId, place }) => templateId === shown?.templateId && place === shown.place),
  )
  const current = places[at]
  const filled = current && filledPage(current.template, filling, current.place)
  const strip = places.map(({ template, page: { name, width, height }, place, templateId }): StripPage => {
    const { content } = template
    const left = draft.leftOut[templateId] ?? []
    const isWanted = !left.includes(place)
    const isFirstOfMany = templates.length > 1 && place === 0
    return {
      key: `${templateId} ${place}`,
      pageName: isFirstOfMany ? content.name : name,
      ratio: width / height,
      picture: (
        <WhenSeen className="size-full">{() => <Thumb template={template} place={place} filling={later} />}</WhenSeen>
      ),
      ...(content.pages.length > 1 && {
        isWanted,
        isLast: isWanted && left.length === content.pages.length - 1,
        onWant: (wanted: boolean) =>
          onLeaveOut(templateId, wanted ? left.filter((one) => one !== place) : [...left, place]),
      }),
    }
  })
  return (
    <section aria-label={t('fill.preview', 'Preview')} className="flex size-full min-h-0 flex-col">
      <div className="min-h-0 flex-1 p-7 max-lg:hidden">{filled && <FilledPage filled={filled} marked={marked} />}</div>
      <div className="shrink-0 max-lg:my-auto lg:border-t">
        <FillPageStrip
          pages={strip}
          currentPage={at}
          onPageChange={(next) => {
            const wanted = places[next]
            if (wanted) onShow({ templateId: wanted.templateId, place: wanted.place })
          }}
        />
      </div>
    </section>
  )
}
