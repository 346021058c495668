import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Sheet } from '~/shared/ui/Sheet'
import { showToast } from '~/shared/ui/showToast'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import {
  askedChange,
  forgetPostponed,
  postponeBrandChange,
  startBrandChange,
  usePostponedChanges,
  wornBefore,
} from './brandChange'
import { type BrandChangePropagation, withEarlier } from './colorChanges'
import { type ImpactDesign, useBrandAssetImpact } from '~/shared/brand/uses/impact'
import { useUseText } from '~/shared/brand/uses/useUseText'
import { DesignMark, ImpactDesignRow, KindTag } from './ImpactDesignRow'
import { useRedraw } from './useRedraw'
import { useUseAddress } from './useUseAddress'

/** After a change in the brand: which designs follow it. */
export function BrandChangeQuestion() {
  const change = useObservable(askedChange)
  return change && <OpenQuestion key={JSON.stringify(change)} change={change} />
}

const close = () => askedChange.set(undefined)

function OpenQuestion({ change: last }: { change: BrandChangePropagation }) {
  const { t } = useTranslation('brand')
  const place = { workspaceId: useWorkspaceId(), userId: useUserId() }
  const { whole: change, answered } = withEarlier(last, usePostponedChanges(place.workspaceId))
  const queryClient = useQueryClient()
  const redraw = useRedraw()
  const isMobile = useIsMobile()
  const nameUses = useUseText()
  const addressOf = useUseAddress()
  const { projects, templates, portals, truncated, isUnworn } = useBrandAssetImpact(wornBefore(change))
  // What is made later has never looked as before.
  useEffect(() => {
    if (isUnworn) close()
  }, [isUnworn])
  const [left, setLeft] = useState<string[]>([])
  const all = [...projects, ...templates, ...portals]
  const designs = all.filter(({ follows }) => follows)
  // Documents, newsletters and the like are changed in their own editors.
  const others = all.filter(({ follows }) => !follows)
  const chosen = designs.filter(({ id, can_edit }) => can_edit && !left.includes(id))
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['background-jobs'] })
  const update = useMutation({
    meta: { failureTitle: t('uses.notBegun', 'The designs could not be updated') },
    mutationFn: () => startBrandChange(place, change, chosen),
    onSuccess: (id) => {
      close()
      void forgetPostponed(answered).then(refresh)
      redraw(id)
      showToast({
        kind: 'info',
        title: t('uses.begun', 'Your designs are being updated'),
        text: t('uses.begunText', 'You can continue working. Catch Up shows how far it is.'),
      })
    },
  })
  const later = () => {
    close()
    if (designs.length === 0) return
    void postponeBrandChange(place, change)
      .then(() => forgetPostponed(answered))
      .then(refresh)
  }
  // Nothing is asked where nothing wears it.
  if (all.length === 0) return null
  return (
    <Sheet
      side={isMobile ? 'bottom' : 'end'}
      title={
        designs.length > 0
          ? t('uses.question', 'Update {{designs}}?', { designs: nameUses(chosen.length > 0 ? chosen : designs) })
          : t('uses.onlyElsewhere', '“{{name}}” is used elsewhere, too', { name: change.assetName })
      }
      onClose={later}
      footer={
        designs.length > 0 && (
          <>
            <Button onClick={later}>{t('uses.notNow', 'Not now')}</Button>
            <Button
              variant="primary"
              disabled={chosen.length === 0}
              loading={update.isPending}
              onClick={() => update.mutate()}
            >
              {t('uses.updateNow', 'Update')}
            </Button>
          </>
        )
      }
    >
      <div className="px-4 py-4">
        {designs.length > 0 && (
          <p className="mb-3 text-sm text-muted-foreground">
            {t('uses.questionText', '“{{name}}” changed in the brand. These designs still show it as it was.', {
              name: change.assetName,
            })}
          </p>
        )}
        <ul>
          {designs.map((design) => (
            <ChoiceRow
              key={design.id}
              design={design}
              isChosen={chosen.includes(design)}
              onChange={(isChosen) => setLeft(isChosen ? left.filter((id) => id !== design.id) : [...left, design.id])}
            />
          ))}
        </ul>
        {others.length > 0 && (
          <section aria-label={t('uses.elsewhere', 'To be changed by hand')} className="mt-5">
            <h3 className="text-sm font-medium">{t('uses.elsewhere', 'To be changed by hand')}</h3>
            <p className="mt-1 mb-2 text-sm text-muted-foreground">
              {t('uses.elsewhereText', 'These still show it as it was. Change them in their own editors.')}
            </p>
            <ul className="-mx-2">
              {others.map((design) => (
                <li key={design.id}>
                  <ImpactDesignRow
                    design={design}
                    disabled={!design.can_open}
                    onOpen={() => window.open(addressOf(design), '_blank')}
                  />
                </li>
              ))}
            </ul>
          </section>
        )}
        {truncated && (
          <p className="mt-3 text-sm text-muted-foreground">{t('uses.looking', 'Looking through your designs…')}</p>
        )}
      </div>
    </Sheet>
  )
}

type RowProps = { design: ImpactDesign; isChosen: boolean; onChange: (isChosen: boolean) => void }

function ChoiceRow({ design, isChosen, onChange }: RowProps) {
  const { t } = useTranslation('brand')
  const name = design.name || t('assetImpact.notYours', 'Somebody else’s design')
  return (
    <li className="flex min-h-12 items-center gap-3 border-b text-sm last:border-0">
      <Checkbox hideLabel label={name} value={isChosen} disabled={!design.can_edit} onChange={onChange} />
      <DesignMark design={design} />
      <span className="min-w-0 flex-1">
        <span className="block truncate">{name}</span>
        {!design.can_edit && (
          <span className="block text-xs text-muted-foreground">
            {t('uses.mayNot', 'You may not change this design')}
          </span>
        )}
      </span>
      <KindTag kind={design.kind} />
    </li>
  )
}
