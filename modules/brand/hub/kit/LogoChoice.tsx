/*
 * Offers logos to add to a kit, either by uploading a file or by picking one from the library.
 * Both ways end in `onChoose`, and nothing here changes the kit itself. An uploaded logo is stored
 * first, then the kit lists are refreshed, and then it is chosen like any other.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { addLogo } from '~/modules/brand/hub/storeBrandFile'
import { useBrandAssetList } from '~/modules/brand/hub/useBrandAssetList'
import { useAssetPictures } from '~/shared/brand/assets/useAssetPictures'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { QueryView } from '~/shared/ui/QueryView'
import { kitLists } from './kitLists'
import type { KitAsset } from './KitSheet'
import { LogoGround } from './LogoGround'

/**
 * `without` holds the ids that are not to be offered again.
 */
type Props = { without: string[]; onChoose: (logo: KitAsset) => void; onClose: () => void }

/** A new logo, or one of the library that the kit does not have yet. */
export function LogoChoice({ without, onChoose, onClose }: Props) {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const query = useBrandAssetList('logo')
  // Stays undefined while the list loads, so that QueryView does not take it for an empty library.
  const logos = query.data?.filter(({ id }) => !without.includes(id))
  // Hooks must run on every render, so an empty list stands in until the logos are there.
  const pictureOf = useAssetPictures(logos ?? [])
  const upload = useMutation({
    // Each upload gets a fresh id, so the same file dropped twice is sent under two ids.
    mutationFn: (file: File) => addLogo(file, crypto.randomUUID(), workspaceId),
    meta: { failureTitle: t('kit.logoNotAdded', 'The logo could not be added') },
    onSuccess: async (logo) => {
      // The refetches are awaited before the logo is chosen, so that lists on screen have had the
      // chance to include it by the time its id is passed on. The drop area stays disabled until
      // then, because the mutation is still pending.
      await Promise.all(kitLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
      onChoose(logo)
    },
  })
  return (
    <Dialog title={t('kit.addLogo', 'Add logo')} onClose={onClose}>
      <div className="mb-4">
        <FileDrop
          hideLabel
          label={t('kit.newLogo', 'A new logo')}
          accept="image/*"
          disabled={upload.isPending}
          onFiles={([file]) => file && upload.mutate(file)}
        />
      </div>
      <QueryView query={{ ...query, data: logos }} size="panel">
        {(shown) => (
          <ul className="grid grid-cols-2 gap-3 sm:grid-cols-3">
            {shown.map((logo) => (
              <li key={logo.id}>
                <button type="button" onClick={() => onChoose(logo)} className="w-full rounded-lg text-start">
                  <span className="block h-24">
                    <LogoGround address={pictureOf(logo)}>
                      <img
                        src={pictureOf(logo) || undefined}
                        alt=""
                        className="max-h-[55%] max-w-[70%] object-contain"
                      />
                    </LogoGround>
                  </span>
                  <span className="mt-1.5 block truncate text-sm">{logo.name}</span>
                </button>
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </Dialog>
  )
}
