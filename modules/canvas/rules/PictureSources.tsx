/*
 * Sets where a replacement for a chosen picture or video may come from: anywhere, a list of given
 * ones, or the brand's folders. The stored source of each element is parsed, compared across the
 * elements for display, and on a change rebuilt per element from its own source. Several sources
 * can be on at once, and details for the list and the folders appear only while their source is on
 * for all chosen elements. The wording follows the type of the first element.
 */
import { useQuery } from '@tanstack/react-query'
import { Plus, X } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FilmPreview } from '~/modules/canvas/editor/inspector/FilmPreview'
import { useListedPictures } from '~/modules/canvas/editor/inspector/useListedPictures'
import { filmOf } from '~/modules/canvas/tools/films'
import { foldersQuery } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import type { CanvasElement } from '~/shared/drawing/page/element'
import {
  parseReplacementSource,
  type ReplacementMode,
  type ReplacementSource,
  toReplacementSource,
} from '~/packages/core/templates/rules/replacementSource'
import { toggledSource } from '~/shared/drawing/permissions/ruleChoices'
import type { PermissionMap } from '~/shared/drawing/permissions/atomicPermission'
import { Button } from '~/shared/ui/Button'
import { FolderPicker } from './FolderPicker'
import { RuleSwitch } from './RuleSwitch'
import type { ElementRules } from './useElementRules'

/** The picture or film of an element in a form that lasts: addresses of stored files end. */
const mediumOf = (element: CanvasElement) =>
  element.type === 'video' ? filmOf(element) : (element.imageStorageKey ?? element.imageSrc ?? element.src)

/**
 * Stands in for display when the elements differ, so that the list and the folders show as empty
 * and not as those of one element.
 */
const noSource: ReplacementSource = { mode: 'any', sources: [], folders: [], list: [] }

/** Where another picture or film may come from. */
export function PictureSources({ elements, rules }: { elements: CanvasElement[]; rules: ElementRules }) {
  const { t } = useTranslation('rules')
  const { data: folders = [] } = useQuery(foldersQuery('brand', useAssetPlace()))
  const [first] = elements
  // Reads the source of one element. It serves both for comparing and as the starting point of
  // writes.
  const sourceOf = (entry: PermissionMap) => parseReplacementSource(entry.source)
  const shared = rules.shared(sourceOf)
  const isMixed = shared === 'differs'
  // Used for display only; writes start from each element's entry and never from this.
  const source = isMixed ? noSource : shared
  const listed = useListedPictures(source.list)
  // Comes after the hooks above, which have to run on every render. Below it, first is certain to
  // exist.
  if (!first) return null
  /** Each element keeps what is not changed of its own. */
  const write = (change: Partial<ReplacementSource> | ((known: ReplacementSource) => Partial<ReplacementSource>)) =>
    rules.write((_, entry) => {
      // The change is laid over this element's own source, so new folders leave its list alone.
      // Given as a function, it sees this element's values: removing a picture filters each list
      // by itself, where a fixed list would make them all the same.
      const known = sourceOf(entry)
      return { source: toReplacementSource({ ...known, ...(typeof change === 'function' ? change(known) : change) }) }
    })
  // Passes each element's own picture or video to toggledSource, not that of the first one. The
  // switches ignore the value they report, since the new state is worked out from the stored
  // source.
  const toggle = (mode: ReplacementMode) =>
    rules.write((element, entry) => ({
      source: toReplacementSource(toggledSource(parseReplacementSource(entry.source), mode, mediumOf(element))),
    }))
  const isOn = (mode: ReplacementMode) => {
    // Asks about one source at a time, so it can have an answer where the whole sources differ.
    // With "any" for one element and "any" plus "specific" for another, "any" is on and "specific"
    // is undefined, neither on nor off.
    const told = rules.shared((entry) => sourceOf(entry).sources.includes(mode))
    return told === 'differs' ? undefined : told
  }
  // True when this is the single source that is on. When the elements differ as a whole, source is
  // noSource with no entries, so the hint doesn't appear.
  const isLast = (mode: ReplacementMode) => isOn(mode) === true && source.sources.length === 1
  const why = (mode: ReplacementMode) =>
    isLast(mode) ? t('sources.last', 'One source stays on. Choose another one first.') : undefined
  // Offered for adding to the list if it isn't there yet. When sources differ the displayed list
  // is empty, so some elements may hold it already; the Set in the write keeps it from being
  // entered twice.
  const shown = mediumOf(first)
  const isVideo = first.type === 'video'
  // The button of a listed picture is disabled when it is the only one left, so the list can't be
  // emptied by removing.
  return (
    <>
      <RuleSwitch
        label={isVideo ? t('sources.anyVideo', 'Any video') : t('sources.any', 'Any image')}
        explanation={why('any')}
        value={isOn('any')}
        onChange={() => toggle('any')}
      />
      <RuleSwitch
        label={isVideo ? t('sources.listedVideos', 'Listed videos') : t('sources.specific', 'Listed images')}
        explanation={why('specific')}
        value={isOn('specific')}
        onChange={() => toggle('specific')}
      />
      {isOn('specific') && (
        <div className="flex flex-wrap items-center gap-1.5">
          {listed.map(({ picture, src }, index) => (
            <button
              key={picture}
              type="button"
              disabled={source.list.length === 1}
              aria-label={
                isVideo
                  ? t('sources.removeVideo', 'Remove video {{number}}', { number: index + 1 })
                  : t('sources.remove', 'Remove image {{number}}', { number: index + 1 })
              }
              onClick={() => write(({ list }) => ({ list: list.filter((one) => one !== picture) }))}
              className="group/picture relative size-12 overflow-hidden rounded-sm bg-muted ring-1 ring-border"
            >
              {src && isVideo && <FilmPreview src={src} />}
              {src && !isVideo && <img src={src} alt="" loading="lazy" className="size-full object-cover" />}
              <span className="absolute end-0.5 top-0.5 rounded-full bg-raised p-0.5 opacity-0 group-enabled/picture:group-hover/picture:opacity-100 group-enabled/picture:group-focus-visible/picture:opacity-100">
                <X size={10} aria-hidden />
              </span>
            </button>
          ))}
          {shown && !source.list.includes(shown) && (
            <Button
              size="xs"
              variant="soft"
              icon={Plus}
              onClick={() => write(({ list }) => ({ list: [...new Set([...list, shown])] }))}
            >
              {t('sources.add', 'Add the shown one')}
            </Button>
          )}
        </div>
      )}
      <RuleSwitch
        label={isVideo ? t('sources.brandVideos', 'Videos of the brand') : t('sources.brand', 'Images of the brand')}
        explanation={why('brand-assets')}
        value={isOn('brand-assets')}
        onChange={() => toggle('brand-assets')}
      />
      {isOn('brand-assets') && (
        <FolderPicker
          hint={t('sources.folders', 'Choose the brand folders that people can choose from.')}
          folders={folders}
          items={source.folders}
          onChange={(items) => write({ folders: items })}
        />
      )}
    </>
  )
}
