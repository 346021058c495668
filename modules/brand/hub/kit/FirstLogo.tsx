/*
 * Takes a workspace without a kit from a dropped logo to its first saved one. The dropped file
 * becomes a proposal in local state, with an address for the preview, fresh ids and a list of
 * colours; the form edits that proposal, and nothing is stored until it is submitted. Submitting
 * uploads the logo, creates the kit that refers to it and then refreshes the lists of kits. Those
 * who may not edit see only an empty state.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { SwatchBook } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { addLogo } from '~/modules/brand/hub/storeBrandFile'
import { colorsOfSettings } from '~/shared/brand/brandKits'
import { createBrandKit } from '~/shared/brand/brandKitsData'
import { readLogo } from '~/shared/brand/readLogo'
import { showTourOnce } from '~/shared/help/openHelp'
import { Button } from '~/shared/ui/Button'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { EmptyState } from '~/shared/ui/EmptyState'
import { FileDrop } from '~/shared/ui/FileDrop'
import { TextField } from '~/shared/ui/TextField'
import { kitLists } from './kitLists'
import { LogoGround } from './LogoGround'

/**
 * All that saving needs apart from the name of the kit. `address` is an object URL of `file` and
 * lasts only as long as this proposal is shown.
 */
type Proposal = { file: File; address: string; kitId: string; assetId: string; colors: { name: string; hex: string }[] }

/** A new workspace begins with its logo, which proposes the first colours. */
export function FirstLogo({ canEdit }: { canEdit: boolean }) {
  const { t } = useTranslation('brand')
  const { currentWorkspace } = useCurrentWorkspace()
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  // Undefined until somebody types, so the field follows the workspace name even when that arrives
  // later. An emptied field is '' and stays empty, because ?? falls back only on null and
  // undefined; saving then uses the translated "Brand".
  const [name, setName] = useState<string>()
  const [proposal, setProposal] = useState<Proposal>()
  const address = proposal?.address
  // Frees the object URL when another logo replaces it, when the proposal is dropped or when the
  // component goes away. It depends on the address alone: edits of colours make a new proposal
  // object with the same address, and must not revoke the picture still on screen.
  useEffect(() => (address ? () => URL.revokeObjectURL(address) : undefined), [address])
  const kitName = name ?? currentWorkspace?.name ?? ''

  const propose = async (file: File) => {
    const url = URL.createObjectURL(file)
    const found = (await readLogo(url))?.colors
    const ofLogo = found
      ? [
          { name: t('first.main', 'Main color'), hex: found.primary },
          { name: t('first.second', 'Second color'), hex: found.secondary },
        ]
      : []
    // Colours from the workspace settings follow those of the logo, without repeats. Case does not
    // count: if the logo gives "#31558C", a "#31558c" of the settings is left out. When no colours
    // are read from the logo, all those of the settings stay.
    const known = colorsOfSettings(currentWorkspace?.settings).filter(
      ({ hex }) => !ofLogo.some((one) => one.hex.toLowerCase() === hex.toLowerCase()),
    )
    // Made once for each dropped file rather than at saving, so a second attempt after a failure
    // sends the same kit and asset ids again.
    const ids = { kitId: crypto.randomUUID(), assetId: crypto.randomUUID() }
    setProposal({ file, address: url, ...ids, colors: [...ofLogo, ...known] })
  }
  const create = useMutation({
    meta: { failureTitle: t('kit.notSaved', 'The kit could not be saved') },
    // The order matters: the kit lists the asset id, so the file is stored first, and a failed
    // upload ends here without a kit. The lists are refreshed last and awaited, which keeps the
    // button loading until they are up to date; only then does the tour begin.
    mutationFn: async ({ file, kitId, assetId, colors }: Proposal) => {
      await addLogo(file, assetId, workspaceId)
      await createBrandKit(workspaceId, {
        id: kitId,
        name: kitName.trim() || t('first.brand', 'Brand'),
        colors: colors.map((color) => ({ id: crypto.randomUUID(), type: 'solid', ...color })),
        fonts: [],
        asset_ids: [assetId],
      })
      await Promise.all(kitLists.map((list) => queryClient.invalidateQueries({ queryKey: [list] })))
    },
    onSuccess: () => showTourOnce('brand'),
  })

  // The early returns stand below all hooks, since React needs the same hooks in the same order at
  // each render.
  if (!canEdit) {
    return (
      <EmptyState
        icon={SwatchBook}
        title={t('first.none', 'No brand yet')}
        text={t('first.noneText', 'Logos, colors and fonts appear here once somebody adds them')}
      />
    )
  }
  if (!proposal) {
    return (
      <div data-tour="brand-colors" className="mx-auto max-w-120 py-8">
        <FileDrop
          label={t('first.drop', 'Drop your logo')}
          help={t(
            'first.dropHelp',
            'Its colors become the first ones of your brand. You can change them before they are saved.',
          )}
          accept="image/*"
          onFiles={([file]) => file && void propose(file)}
        />
      </div>
    )
  }
  // Colours are addressed by their place because they have no ids before saving. The other parts
  // of the proposal are carried over, the ids and the address among them.
  const change = (index: number, part: Partial<Proposal['colors'][number]>) =>
    setProposal({
      ...proposal,
      colors: proposal.colors.map((color, at) => (at === index ? { ...color, ...part } : color)),
    })
  return (
    <form
      className="mx-auto grid max-w-120 gap-5 py-8"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load the page anew.
        event.preventDefault()
        create.mutate(proposal)
      }}
    >
      <span className="block h-40">
        <LogoGround address={proposal.address}>
          <img src={proposal.address} alt="" className="max-h-[60%] max-w-[70%] object-contain" />
        </LogoGround>
      </span>
      <TextField label={t('kit.name', 'Name of the kit')} maxLength={200} value={kitName} onChange={setName} />
      {proposal.colors.map((color, index) => (
        // oxlint-disable-next-line react/no-array-index-key -- they keep their order
        <div key={index} className="grid grid-cols-2 gap-3">
          <TextField
            label={t('name', 'Name')}
            maxLength={200}
            value={color.name}
            onChange={(next) => change(index, { name: next })}
          />
          <ColorPicker label={t('color', 'Color')} value={color.hex} onChange={(hex) => change(index, { hex })} />
        </div>
      ))}
      <div className="flex justify-end gap-2">
        <Button variant="ghost" disabled={create.isPending} onClick={() => setProposal(undefined)}>
          {t('first.other', 'Another logo')}
        </Button>
        <Button type="submit" variant="primary" loading={create.isPending}>
          {t('kit.create', 'Create kit')}
        </Button>
      </div>
    </form>
  )
}
