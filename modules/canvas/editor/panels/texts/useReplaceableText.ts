/*
 * Works out whether the one chosen text may get other words, and which. The rules of the template
 * for that element decide: they either list texts to choose from or limit what fits. The hook
 * gives these together with a function that puts the new words in place, and undefined where
 * nothing may be replaced.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'
import { useCanvasEditor, useSelectedElements } from '~/modules/canvas/editor/CanvasEditorContext'
import { replaceText } from '~/modules/canvas/text/replaceText'
import { useTextSources } from '~/modules/canvas/text/useTextSources'
import { allAssetsQuery, foldersQuery, wordsOf } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import type { TextSource } from '~/shared/drawing/panels/editorAdapter'
import { isInFolders } from '~/shared/drawing/permissions/ruleChoices'
import {
  type TextConstraints,
  textConstraintsToPermissions,
  textProblem,
} from '~/packages/core/templates/rules/textRules'
import { useObservable } from '~/shared/editor/observable'

export type OfferedText = { key: string; name?: string; words: string; source?: TextSource }

export type ReplaceableText = {
  /** What it says now. */
  words: string
  replace: (words: string, source?: TextSource) => void
  /** The only texts that its template lets stand there; nothing where it names none. */
  offered?: OfferedText[]
  /** Whether its template lets these words stand there. */
  fits: (words: string) => boolean
}

/**
 * Stands in where an element has no rules. Being one constant, it also stays the same object
 * between renders.
 */
const free: TextConstraints = { contentType: 'any-text' }

/** The texts of the brand among which a template lets people choose. */
function useBrandTexts({ contentType, brandAssetFolders = [], brandAssetIds = [] }: TextConstraints) {
  const place = useAssetPlace()
  // Nothing is asked for unless the rules speak of brand texts and a workspace is known.
  const enabled = contentType === 'brand-asset' && place.workspaceId !== ''
  const { data: assets } = useQuery({ ...allAssetsQuery(place), enabled })
  const { data: folders = [] } = useQuery({ ...foldersQuery('brand', place), enabled })
  // Rules that name neither folders nor texts allow all texts of the brand. Otherwise one match is
  // enough: a text named by its id is offered even if it lies outside the named folders.
  const isAny = !brandAssetFolders.length && !brandAssetIds.length
  return (assets?.brand_assets?.text ?? [])
    .filter(
      ({ id, folder_id }) => isAny || brandAssetIds.includes(id) || isInFolders(folders, folder_id, brandAssetFolders),
    )
    .map((asset): OfferedText => {
      return { key: asset.id, name: asset.name, words: wordsOf(asset), source: { brandAssetId: asset.id } }
    })
}

/** The one chosen text, if other words may come into it. */
export function useReplaceableText(): ReplaceableText | undefined {
  const editor = useCanvasEditor()
  const { design, effectiveProjectType } = editor
  const { element_permissions: permissions = {} } = useObservable(design.metadata)
  const [element, ...others] = useSelectedElements()
  // Within the template itself its rules do not bind, so whoever edits it is treated as if there
  // were none.
  const own = element && effectiveProjectType !== 'template' ? permissions[element.id] : undefined
  const rules = useMemo(() => (own ? textConstraintsToPermissions(own) : free), [own])
  // Kept between renders so that useTextSources gets a new map only when the rules change.
  const constraints = useMemo(() => new Map(own ? [['chosen', rules]] : []), [own, rules])
  const sources = useTextSources(constraints)
  const brandTexts = useBrandTexts(rules)
  // Only a single, unlocked text in a design that can be edited goes on. This stands below the
  // hooks, which have to run in any case.
  if (element?.type !== 'text' || others.length || design.isReadOnly || element.locked) return undefined
  const listed = rules.specificTexts?.map((words): OfferedText => ({ key: words, words }))
  // An empty list of specific texts counts as no list, while brand texts that match nothing stay
  // an empty list, which still means that only those are allowed.
  const offered =
    rules.contentType === 'brand-asset'
      ? brandTexts
      : rules.contentType === 'specific-text' && listed?.length
        ? listed
        : undefined
  // What is offered can be chosen where nothing else may be written.
  if (!offered && !design.may(element.id, 'editContent')) return undefined
  return {
    words: element.text ?? '',
    // Offered words are noted on the design before the text changes, trimmed, while the text
    // itself gets them as they are.
    replace(words, source) {
      if (offered) design.offered.add(words.trim())
      replaceText(editor, element.id, words, source, !!offered)
    },
    offered,
    // Both checks have to pass: the one of the words themselves and the one against the sources.
    fits: (words) => !textProblem(words, rules) && !sources.problemOf(words, rules),
  }
}
