/*
 * Draws one design as a row that can be pressed, made of a picture or an icon, its name and a tag
 * for its kind. The mark and the tag are exported on their own, so they can be used without the
 * row. The row doesn't navigate itself: it hands the design to `onOpen`, and only when it is not
 * disabled.
 */
import { ArrowRight, Globe, LayoutTemplate, type LucideIcon, PenTool } from 'lucide-react'
import { projectKinds } from '~/shared/editor/projects/projectKinds'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { Tag } from '~/shared/ui/Tag'
import { Tooltip } from '~/shared/ui/Tooltip'
import type { ImpactDesign } from '~/shared/brand/uses/impact'

type Props = { design: ImpactDesign; onOpen: (design: ImpactDesign) => void; disabled?: boolean }

/**
 * The two entries after the spread win should `projectKinds` have the same keys. `Partial` makes a
 * lookup possibly undefined, so readers need a fallback.
 */
const signs: Partial<Record<string, { icon: LucideIcon }>> = {
  ...projectKinds,
  template: { icon: LayoutTemplate },
  portal: { icon: Globe },
}

/** The picture of a design in a list, or the sign of its kind. */
export function DesignMark({
  design: { thumbnail_url: picture, kind },
}: {
  /**
   * Asks for two fields only, so a caller needs no complete `ImpactDesign`.
   */
  design: Pick<ImpactDesign, 'thumbnail_url' | 'kind'>
}) {
  // A kind without an entry gets the pen, so an unknown kind still shows an icon.
  const Sign = signs[kind]?.icon ?? PenTool
  return (
    <span className="flex size-8 shrink-0 items-center justify-center overflow-hidden rounded-sm border bg-muted">
      {picture ? (
        <img src={resolveMediaSrc(picture)} alt="" loading="lazy" className="size-full object-cover" />
      ) : (
        <Sign size={16} className="text-muted-foreground" aria-hidden />
      )}
    </span>
  )
}

/** Says what is no project. */
export function KindTag({ kind }: Pick<ImpactDesign, 'kind'>) {
  const { t } = useTranslation('brand')
  // Ordinary kinds fall through to null and get no tag. "campaign" comes from the row, which
  // passes it when `edited_as` says so, in place of the design's own kind.
  if (kind === 'template') return <Tag>{t('assetImpact.template', 'Template')}</Tag>
  if (kind === 'campaign') return <Tag>{t('uses.campaign', 'Campaign')}</Tag>
  return kind === 'portal' ? <Tag>{t('uses.portal', 'Portal')}</Tag> : null
}

/** A design that wears something of the brand; it leads to its editor. */
export function ImpactDesignRow({ design, onOpen, disabled = false }: Props) {
  const { t } = useTranslation('brand')
  // The hint also explains why a row cannot be opened. For that the button is marked with
  // `aria-disabled` and not `disabled`, which keeps it focusable, and so the click handler must
  // check `disabled` itself.
  const hint = disabled
    ? t('assetImpact.restrictedDesign', 'You do not have access to this design')
    : t('assetImpact.openDesign', 'Open in editor')
  return (
    <Tooltip text={hint}>
      <button
        type="button"
        aria-disabled={disabled}
        onClick={() => !disabled && onOpen(design)}
        className="group/row ring-inset-focus flex min-h-11 w-full items-center gap-3 rounded-md px-2 text-start text-sm hover:bg-hover aria-disabled:opacity-50"
      >
        <DesignMark design={design} />
        <span className="min-w-0 flex-1">
          <span className="block truncate">{design.name || t('assetImpact.notYours', 'Somebody else’s design')}</span>
          {design.kind === 'portal' && !design.follows && (
            <span className="block text-xs text-muted-foreground">
              {t('uses.unpublished', 'It has other changes that are not published yet')}
            </span>
          )}
        </span>
        <KindTag kind={design.edited_as === 'campaign' ? 'campaign' : design.kind} />
        {!disabled && (
          <ArrowRight
            size={16}
            aria-hidden
            className="text-muted-foreground opacity-0 group-hover/row:opacity-100 group-focus-visible/row:opacity-100 rtl:-scale-x-100"
          />
        )}
      </button>
    </Tooltip>
  )
}
