import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import type { EditorTile } from '~/modules/create/projects/start/editorTiles'
import { useTiles } from '~/modules/create/projects/start/useTiles'
import { type ProjectKind, projectKindNames, projectKinds } from '~/shared/editor/projects/projectKinds'
import { beginIn } from '~/shared/editor/projects/folderToBeginIn'
import { useOnline } from '~/packages/core/offline/useOnline'
import { Dialog } from '~/shared/ui/Dialog'
import { Tabs } from '~/shared/ui/Tabs'
import { EditorTypeGrid } from './EditorTypeGrid'
import { ImportTab } from './ImportTab'
import { beginWithSize, isPossibleSize, presetSizes } from '~/modules/create/services/sizes/pageSize'
import { type ChosenSize, SizeChoice } from './SizeChoice'

/** Each kind with the address where it begins. */
const kindsOf = (tiles: EditorTile[]) =>
  new Map(
    projectKindNames.flatMap((kind): [ProjectKind, string][] => {
      const tile = tiles.find(({ label }) => label === projectKinds[kind].one)
      return tile ? [[kind, tile.href]] : []
    }),
  )

const firstSize = (kind: ProjectKind): ChosenSize => {
  const [first] = presetSizes[kind] ?? []
  return { size: first ?? { width: 1080, height: 1080, unit: 'px' }, unit: first?.unit ?? 'px', key: first?.key }
}

type Props = {
  onClose: () => void
  /** In which the new project lands. */
  folder?: string
  /** Of the list from which it is begun. */
  startsAs?: ProjectKind
  /** With a file, or with the link to one at Figma. */
  startsWith?: 'import' | 'figma'
}

/** Begins a project of any kind, at any size or with a file, over whatever page one is on. */
export function NewProjectDialog({ onClose, folder, startsAs = 'design', startsWith }: Props) {
  const { t } = useTranslation('projects')
  const navigate = useNavigate()
  const isOnline = useOnline()
  const [tab, setTab] = useState<'new' | 'import'>(startsWith ? 'import' : 'new')
  const kindsHere = kindsOf(useTiles())
  const [kind, setKind] = useState(kindsHere.has(startsAs) ? startsAs : ([...kindsHere.keys()][0] ?? 'design'))
  const [chosen, setChosen] = useState(() => firstSize(kind))
  const presets = presetSizes[kind]
  const go = (address: string) => {
    onClose()
    void navigate(beginIn(address, folder))
  }
  const select = (next: ProjectKind) => {
    // What has no size begins at once.
    if (!presetSizes[next]) return go(kindsHere.get(next) ?? '/create')
    setKind(next)
    if (next !== kind) setChosen(firstSize(next))
    return undefined
  }
  const address = kindsHere.get(kind) ?? '/create'
  const begin = presets
    ? {
        label: kind === 'design' ? t('createDesign', 'Create design') : t('createPresentation', 'Create presentation'),
        disabled: !isPossibleSize(chosen.size),
        onClick: () => go(beginWithSize(address, chosen.size)),
      }
    : { label: t('createProject', 'Create project'), onClick: () => go(address) }
  return (
    <Dialog
      size="lg"
      title={t('new', 'New Project')}
      text={isOnline || tab === 'new' ? undefined : t('common:needsConnection', 'Needs a connection')}
      onClose={onClose}
      action={tab === 'new' ? begin : undefined}
    >
      <div className="grid gap-5">
        <Tabs
          label={t('new', 'New Project')}
          value={tab}
          onChange={setTab}
          tabs={[
            { value: 'new', label: t('tabs.new', 'New') },
            { value: 'import', label: t('tabs.import', 'Import') },
          ]}
        />
        {tab === 'import' ? (
          <ImportTab folder={folder} startsWithFigma={startsWith === 'figma'} isOnline={isOnline} onClose={onClose} />
        ) : (
          <>
            <EditorTypeGrid types={[...kindsHere.keys()]} chosen={kind} onSelect={select} />
            {presets && <SizeChoice presets={presets} chosen={chosen} onChange={setChosen} />}
          </>
        )}
      </div>
    </Dialog>
  )
}
