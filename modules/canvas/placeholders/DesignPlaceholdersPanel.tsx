import { Braces, ScanSearch } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import type { PlaceholderElementEntry } from '~/modules/create/services/placeholders/placeholderBindings'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { kindLooks } from '~/shared/merging/kindLooks'
import type { PlaceholderKind } from '~/shared/merging/placeholderKind'
import { Button } from '~/shared/ui/Button'
import { useDesignName } from '~/modules/canvas/editor/designName'
import { BoundElement } from './BoundElement'
import {
  GenerateVariationsButton,
  PanelEmptyState,
  PlaceholderKindGroup,
  PlaceholderSectionHeader,
} from './panelPieces'
import { AddPlaceholderButton, PlaceholderPickerTrigger } from './PlaceholderPicker'
import { RefusedElement } from './RefusedElement'
import { SuggestedPlaceholders } from './SuggestedPlaceholders'
import { usePartialMarks } from './usePartialMarks'
import { usePlaceholderActions } from './usePlaceholderActions'
import { usePlaceholderEntries } from './usePlaceholderEntries'
import { variationsRuns } from './makeVariations'

const VariationsWizard = lazyWithRetry(() => import('./VariationsWizard').then((file) => file.VariationsWizard))
const kinds = Object.keys(kindLooks) as PlaceholderKind[]

/** What is filled later in the open design, and the way to a version for each row of a table. */
export function DesignPlaceholdersPanel() {
  const { t } = useTranslation('editor')
  const { designId } = useCanvasEditor()
  const { pages, currentPageId } = useCanvasEditorState()
  const { entries, placeholders, nameOf } = usePlaceholderEntries()
  const { insert, create, createHere, kindHere, remove, copy, copied } = usePlaceholderActions()
  const [isLooking, setLooking] = useState(false)
  const [isOpen, setOpen] = useState(false)
  const isMaking = useObservable(variationsRuns).has(designId)
  const name = useDesignName()
  usePartialMarks()
  const here = pages.findIndex(({ id }) => id === currentPageId)
  const onPage = (place: number) => entries.filter(({ pageIndex }) => pageIndex === place)
  const others = pages.flatMap((page, place) => (place === here || !onPage(place).length ? [] : { page, place }))
  const row = (entry: PlaceholderElementEntry) => <BoundElement entry={entry} nameOf={nameOf} onCopy={copy} />
  const groups = (shown: PlaceholderElementEntry[], isFirst: boolean) =>
    kinds.map((kind) => (
      <PlaceholderKindGroup
        key={kind}
        kind={kind}
        defaultOpen={isFirst}
        items={shown.filter(({ elementType }) => elementType === kind)}
        getKey={({ elementId }) => elementId}
        renderItem={row}
      />
    ))
  const handlers = {
    placeholders,
    onCreate: create,
    onDelete: (one: (typeof placeholders)[number]) => void remove(one),
  }
  return (
    <>
      <div className="grid min-h-0 flex-1 auto-rows-max grid-cols-[minmax(0,1fr)] gap-4 overflow-y-auto px-4 pb-4">
        <div className="grid gap-1.5">
          <AddPlaceholderButton {...handlers} onCreate={createHere} usualKind={kindHere} onSelect={insert} />
          <span>
            <PlaceholderPickerTrigger
              {...handlers}
              isCopying
              copied={copied}
              onSelect={({ variable_key }) => void copy(variable_key ?? '')}
            >
              {t('placeholdersPanel.copyToSentence', 'Copy a tag for the middle of a sentence')}
            </PlaceholderPickerTrigger>
          </span>
        </div>
        <RefusedElement />
        {entries.length === 0 && !isLooking ? (
          <PanelEmptyState
            icon={Braces}
            title={t('placeholdersPanel.none', 'No placeholders yet')}
            description={t(
              'placeholdersPanel.noneText',
              'Placeholders are what changes from one version to the next, such as a name or an image.',
            )}
          >
            <Button icon={ScanSearch} onClick={() => setLooking(true)}>
              {t('placeholdersPanel.find', 'Find placeholders')}
            </Button>
          </PanelEmptyState>
        ) : (
          <>
            {entries.length > 0 && (
              <section className="grid grid-cols-[minmax(0,1fr)] gap-0.5">
                <PlaceholderSectionHeader
                  label={t('placeholdersPanel.onThisPage', 'On this page')}
                  count={onPage(here).length}
                />
                {groups(onPage(here), true)}
              </section>
            )}
            {others.map(({ page, place }) => (
              <section key={page.id} className="grid grid-cols-[minmax(0,1fr)] gap-0.5">
                <PlaceholderSectionHeader label={page.name} count={onPage(place).length} />
                {groups(onPage(place), false)}
              </section>
            ))}
            <SuggestedPlaceholders
              placeholders={placeholders}
              onCreate={create}
              isLooking={isLooking}
              onLook={() => setLooking(true)}
            />
          </>
        )}
      </div>
      <div className="shrink-0 border-t p-4">
        <GenerateVariationsButton
          disabled={entries.every(({ restricted }) => restricted) && !isMaking}
          onClick={() => setOpen(true)}
        />
      </div>
      {isOpen && (
        <Suspense>
          <VariationsWizard name={name} onClose={() => setOpen(false)} />
        </Suspense>
      )}
    </>
  )
}
