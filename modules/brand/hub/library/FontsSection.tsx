/*
 * Lists the font families of the brand with a sample line, their weights and a button that puts
 * each family into a kit or takes it out. Families come from the text fonts query and from the
 * names of the stored font assets, merged into one list without repeats. The text fonts query
 * alone decides whether the page shows its loading or error state. A change to a kit is written
 * first and then invalidates the kit lists, from which the button's state follows.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Type } from 'lucide-react'
import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { brandFontsOf } from '~/packages/core/brand/brandKitEdits'
import { KitButton } from '~/modules/brand/hub/details/KitButton'
import { HubFrame } from '~/modules/brand/hub/HubFrame'
import { useBrandAssetList } from '~/modules/brand/hub/useBrandAssetList'
import { kitLists } from '~/modules/brand/hub/kit/kitLists'
import type { BrandKit } from '~/shared/brand/brandKits'
import { changeBrandKit } from '~/shared/brand/brandKitsData'
import { useTextFonts } from '~/shared/fonts/brandFonts'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { WhenSeen } from '~/shared/ui/WhenSeen'

/** The typefaces of the brand: of its kits, of its list, and its own files. */
export function FontsSection() {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  // The empty default lets the page draw before this list has arrived; its names join when it
  // does, and if it fails the other families still show.
  const { data: kept = [] } = useBrandAssetList('font')
  const query = useTextFonts(workspaceId)
  const named = kept.map(({ name }) => name)
  // The Set keeps the first place of each name: families A and B with stored names B and C give A,
  // B, C. Names are compared exactly, so a different case makes a row of its own.
  const families = [...new Set([...(query.data?.families ?? []), ...named])]
  const weightsOf = (family: string) => {
    const files = query.data?.files.filter(({ name }) => name === family) ?? []
    // A family can have several files of one weight, for example upright and italic: 400, 400 and
    // 700 give "400, 700". Without files the result is empty, and the row leaves out the dot as
    // well.
    return [...new Set(files.map(({ weight }) => weight))].join(', ')
  }
  return (
    <HubFrame section="fonts">
      <div className="min-h-0 flex-1 overflow-y-auto px-4 py-2 md:px-6">
        <QueryView query={query} errorTitle={t('fonts.failed', 'The typefaces could not be loaded')}>
          {() =>
            families.length === 0 ? (
              <EmptyState
                icon={Type}
                title={t('fonts.none', 'No typefaces yet')}
                text={t('fonts.noneText', 'Typefaces that you add to a kit appear here')}
              />
            ) : (
              <ul>
                {families.map((family) => (
                  <li key={family} className="flex min-h-24 items-center gap-4 border-b py-4 last:border-0">
                    <div className="min-w-0 flex-1">
                      <WhenSeen className="min-h-9">{() => <SampleLine family={family} />}</WhenSeen>
                      <p className="mt-1 text-sm text-muted-foreground">
                        <b className="font-medium text-foreground">{family}</b>
                        {weightsOf(family) && ` · ${weightsOf(family)}`}
                      </p>
                    </div>
                    {canEdit && <FontInKit family={family} />}
                  </li>
                ))}
              </ul>
            )
          }
        </QueryView>
      </div>
    </HubFrame>
  )
}

/**
 * A component of its own so that the font loads when it mounts. WhenSeen gets it inside a
 * function, so a long list does not have to load every font at the start. Quotation marks are
 * taken out of the name because it stands between quotes in the style, and one inside would end
 * the name early.
 */
function SampleLine({ family }: { family: string }) {
  const { t } = useTranslation('brand')
  // The void drops the promise: an effect may return nothing but a cleanup function.
  useEffect(() => void ensureFontLoaded(family), [family])
  return (
    <p style={{ fontFamily: `"${family.replace(/"/g, '')}"` }} className="truncate text-2xl">
      {t('kit.pangram', 'The quick brown fox jumps over the lazy dog')}
    </p>
  )
}

/**
 * Each row has its own mutation, so a save makes just that row's button busy.
 */
function FontInKit({ family }: { family: string }) {
  const { t } = useTranslation('brand')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  // Ignores case: a kit with "Abc" holds "ABC", too. The button's state and the choice of edit
  // below both use this test, so a click does the opposite of what the button shows.
  const isIn = ({ fonts }: BrandKit) =>
    brandFontsOf(fonts).some((font) => font.family.toLowerCase() === family.toLowerCase())
  const change = useMutation({
    meta: { failureTitle: t('kit.notSaved', 'The kit could not be saved') },
    mutationFn: async (kit: BrandKit) => {
      // Judged by the kit as it was passed at the click: a family it holds is removed, another is
      // added.
      const edit = isIn(kit)
        ? ({ action: 'remove_font', targetName: family } as const)
        : ({ action: 'add_font', fontFamily: family, fontRole: t('kit.text', 'Text') } as const)
      await changeBrandKit(workspaceId, { id: kit.id, edits: [edit] })
      // A key with just the list's name matches all queries whose keys begin with it, so each
      // variant of a list is covered. Awaited, so the button stays busy until the lists on screen
      // are fetched again.
      await Promise.all(kitLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
    },
  })
  return <KitButton size="sm" isBusy={change.isPending} holds={isIn} onToggle={(kit) => change.mutate(kit)} />
}
