/*
 * Gives components the mutations on the brand's typefaces, with the messages that follow them.
 * Each one invalidates the cached lists when it settles, also after a failure, since part of the
 * work may be stored by then. For web fonts the faces are fetched before anything is written.
 * Single forms that fail don't fail the mutation: their texts come back as variantErrors and are
 * shown by `tell`.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { trackAnalyticsEvent } from '~/packages/core/activity/trackAnalyticsEvent'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { offerBrandChange } from '~/modules/brand/hub/uses/brandChange'
import { fetchGoogleFontFaces } from '~/shared/fonts/googleFonts'
import { showToast } from '~/shared/ui/showToast'
import { type FontFamily, type FoundFamily, googleFonts, nameOf, variantsOf } from './fontFamilies'
import { addFontVariants, createFontFamily, fontFamiliesQuery, replaceFontFamily } from './fontFamiliesData'

export const useWorkspaceFontFamilies = () => useQuery(fontFamiliesQuery(useWorkspaceId()))

/**
 * First parts of query keys: invalidating ['font-families'] also reaches ['font-families',
 * 'workspace', id] of fontFamiliesQuery.
 */
const lists = ['font-families', 'brand-fonts', 'dam-brand-assets']

/** What can be done with the typefaces of the brand. */
export function useFontChanges() {
  const { t } = useTranslation('brand')
  const place = { workspaceId: useWorkspaceId(), userId: useUserId() }
  const queryClient = useQueryClient()
  // Returned from onSettled, this promise keeps a mutation pending until the active lists are
  // fetched again, and callbacks given to mutate() run only after that. So the dialog goes on
  // loading until then.
  const refresh = () => Promise.all(lists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
  const tell = (name: string, errors: string[]) => {
    if (errors.length === 0) return showToast({ title: t('i18n.fontFamilyCreated', 'Font family created') })
    const text = t('i18n.variantsFailedToUploadWithErrors', '{{count}} variant(s) failed to upload: {{errors}}', {
      count: errors.length,
      errors: errors.join('; '),
    })
    showToast({
      kind: 'error',
      title: t('i18n.fontFamilyCreatedWithName', 'Font family "{{name}}" created', { name }),
      text,
    })
  }
  const track = (id: string) =>
    void trackAnalyticsEvent({
      workspaceId: place.workspaceId,
      module: 'files',
      entityType: 'font_family',
      entityId: id,
      action: 'font_family_created',
      source: 'brand_hub',
    })

  type Reviewed = { families: FoundFamily[]; tags: string[]; folderId: string | null }
  const save = useMutation({
    meta: { tellsFailure: true },
    mutationFn: async ({ families, tags, folderId }: Reviewed) => {
      // One family after the other: if one throws, the families before it stay stored and those
      // after it aren't begun.
      for (const { family: name, fonts, known } of families) {
        const variants = variantsOf(fonts)
        // oxlint-disable-next-line no-await-in-loop -- in their order, and one file at a time
        const { variantErrors, id } = known
          ? { ...(await addFontVariants(place, known.id, variants)), id: known.id }
          : // oxlint-disable-next-line no-await-in-loop
            await createFontFamily(place, { name, tags, folderId, variants })
        // Forms added to a family that was there already go unmentioned unless one failed, and
        // only new families are tracked.
        if (!known || variantErrors.length > 0) tell(name, variantErrors)
        if (!known) track(id)
      }
    },
    onError: (error) => {
      const said = isNetworkFailure(error) ? '' : error.message
      showToast({ kind: 'error', title: said || t('brandHub.saveFontsFailed', 'Failed to save fonts') })
    },
    onSettled: refresh,
  })

  /** Without faces nothing is made: an empty family would show nothing. */
  const facesOf = async (family: string) => {
    const faces = await fetchGoogleFontFaces(family)
    // The bare name as the message is a signal: `explain` takes an error whose message equals the
    // name to mean that there is no such font.
    if (faces.length === 0) throw new Error(family)
    return faces.map((face) => ({ ...face, stretch: 'normal' }))
  }
  const notFound = (family: string) => t('fonts.notFound', 'There is no web font called “{{name}}”', { name: family })
  /** Why a web font did not come: nobody has it, or it could not be asked for. */
  const explain = (family: string, error: Error, isReplaced: boolean): string => {
    if (error.message === family) return notFound(family)
    return isReplaced
      ? t('brandHub.replaceFontFailed', 'Failed to replace font')
      : t('brandHub.googleFont.failed', 'Failed to add "{{family}}"', { family })
  }
  const addGoogleFont = useMutation({
    meta: { tellsFailure: true },
    mutationFn: async ({ name, folderId }: { name: string; folderId: string | null }) => {
      const variants = await facesOf(name)
      const { id, variantErrors } = await createFontFamily(place, { name, tags: [googleFonts], folderId, variants })
      track(id)
      // Returned and not thrown, so that the dialog closes even if some forms failed; onSuccess
      // then names them.
      return variantErrors
    },
    onSuccess: (errors, { name }) => {
      if (errors.length > 0) tell(name, errors)
      else showToast({ title: t('brandHub.googleFont.added', '"{{family}}" added successfully', { family: name }) })
    },
    onSettled: refresh,
  })
  const replace = useMutation({
    meta: { tellsFailure: true },
    mutationFn: async ({ family, name }: { family: FontFamily; name: string }) => {
      // The faces are awaited while the argument is built, so a name without faces throws before
      // the family is touched.
      await replaceFontFamily({ id: family.id, name, variants: await facesOf(name) })
      return nameOf(family)
    },
    onSuccess: (former, { family, name }) => {
      showToast({ title: t('brandHub.replaceFontReplaced', 'Font replaced with "{{family}}"', { family: name }) })
      // Maps the former name to the new one: “Lora” replaced by “Inter” gives { Lora: 'Inter' }.
      // `family` is still the object from before the change, which is why nameOf could give the
      // former name.
      offerBrandChange({ assetId: family.id, assetName: former, fonts: { [former]: name } })
    },
    onSettled: refresh,
  })
  const change = useMutation({
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
    mutationFn: async ({ id, tags }: { id: string; tags: string[] }) => {
      // Writes the whole list of tags, so `tags` must also hold those that stay.
      await backendClient.from('font_families').update({ tags }).eq('id', id).throwOnError()
    },
    onSettled: refresh,
  })
  const remove = useMutation({
    meta: { failureTitle: t('notDeleted', 'This could not be deleted') },
    // fontFamiliesQuery asks for is_archived false, so the family leaves the list with the
    // refresh.
    mutationFn: async (id: string) => {
      // Its files stay for designs that show them.
      await backendClient.from('font_families').update({ is_archived: true }).eq('id', id).throwOnError()
    },
    onSettled: refresh,
  })
  return { save, addGoogleFont, replace, change, remove, explain }
}
