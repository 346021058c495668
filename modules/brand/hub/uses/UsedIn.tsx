/*
 * Lists the designs that use a given colour, font or asset and opens the one that is pressed. The
 * impact query supplies the designs in three groups, which are joined into one list and cut short
 * until the person asks for all. Separately, it looks for a postponed change that led to the
 * present value and, for those who may contribute to assets, offers it again through the shared
 * `askedChange`.
 */
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Skeleton } from '~/shared/ui/Skeleton'
import { type ImpactDesign, useBrandAssetImpact, type Worn } from '~/shared/brand/uses/impact'
import { useUseText } from '~/shared/brand/uses/useUseText'
import { askedChange, changeOf, usePostponedChanges } from './brandChange'
import { ImpactDesignRow } from './ImpactDesignRow'
import { useUseAddress } from './useUseAddress'

/**
 * With 6 designs all are shown and there is no button; with 7 the list stops at 6 and the button
 * offers all 7.
 */
const shownAtFirst = 6

/** Where something of the brand is used, with the way into each design. */
export function UsedIn({ worn }: { worn: Worn }) {
  const { t } = useTranslation('brand')
  const { templates, projects, portals, total, isLoading, isError, refetch, truncated } = useBrandAssetImpact(worn)
  const navigate = useNavigate()
  const addressOf = useUseAddress()
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  // The postponed changes come latest first and the first match is taken, so the most recent
  // fitting one is offered.
  const waiting = changeOf(worn, usePostponedChanges(useWorkspaceId()))
  // Goes one way: once the list is whole it stays so until the component is mounted anew.
  const [isWhole, setWhole] = useState(false)
  const nameUses = useUseText()
  // The order decides what is visible at first: projects, then templates, then portals.
  const all = [...projects, ...templates, ...portals]
  const openDesign = (design: ImpactDesign) => void navigate(addressOf(design))
  if (isLoading) return <Skeleton size="inline" />
  if (isError) {
    return (
      <p className="text-sm text-muted-foreground">
        {t('uses.failed', 'It could not be loaded where this is used.')}{' '}
        <Button size="sm" variant="ghost" onClick={() => void refetch()}>
          {t('common:tryAgain', 'Try again')}
        </Button>
      </p>
    )
  }
  // With nothing found, `truncated` decides between "still looking" and "not used anywhere". The
  // live region lets screen readers announce when that text changes.
  return (
    <section aria-live="polite">
      <h3 className="text-sm font-medium">
        {total > 0
          ? t('uses.usedIn', 'Used in {{designs}}', { designs: nameUses(all) })
          : truncated
            ? t('uses.looking', 'Looking through your designs…')
            : t('uses.none', 'Not used anywhere yet')}
      </h3>
      {total > 0 && (
        <ul className="-mx-2 mt-1">
          {all.slice(0, isWhole ? undefined : shownAtFirst).map((design) => (
            <li key={design.id}>
              <ImpactDesignRow design={design} disabled={!design.can_open} onOpen={openDesign} />
            </li>
          ))}
        </ul>
      )}
      {total > shownAtFirst && !isWhole && (
        <Button size="sm" variant="ghost" onClick={() => setWhole(true)}>
          {t('uses.all', 'Show all {{count}}', { count: total })}
        </Button>
      )}
      {waiting && canEdit && (
        <div className="mt-3 grid justify-items-start gap-2 rounded-md border px-3 py-2.5 text-sm">
          <span>{t('uses.behind', 'Some designs may still look as before the last change.')}</span>
          <Button size="sm" onClick={() => askedChange.set(waiting.change)}>
            {t('uses.update', 'Update designs…')}
          </Button>
        </div>
      )}
    </section>
  )
}
