import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { useCreateTemplate } from '~/modules/create/services/templates/useCreateTemplate'
import { dpi, toPx } from '~/packages/core/documents/measurementUnit'
import { useOnline } from '~/packages/core/offline/useOnline'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { blankPage } from '~/shared/drawing/page/blankPage'
import { Dialog } from '~/shared/ui/Dialog'
import { Tabs } from '~/shared/ui/Tabs'
import { TextField } from '~/shared/ui/TextField'
import { ImportTab } from './ImportTab'
import { isPossibleSize, presetSizes } from '~/modules/create/services/sizes/pageSize'
import { type ChosenSize, SizeChoice } from './SizeChoice'

const presets = presetSizes.design ?? []

type Props = {
  /** The id of the collection in which it lands. */
  collection?: string
  onClose: () => void
}

/** Makes a template of an empty page or of a file. It is a draft until its author publishes it. */
export function NewTemplateDialog({ collection, onClose }: Props) {
  const { t } = useTranslation('templates')
  const navigate = useNavigate()
  const isOnline = useOnline()
  const workspaceId = useWorkspaceId()
  const [id] = useState(() => crypto.randomUUID())
  const [name, setName] = useState('')
  const [tab, setTab] = useState<'new' | 'import'>('new')
  const [chosen, setChosen] = useState<ChosenSize>({ size: { width: 210, height: 297, unit: 'mm' }, unit: 'mm' })
  const { create, isCreating } = useCreateTemplate((made) => void navigate(`/create/editor?template=${made}`))
  const { width, height, unit } = chosen.size
  const begin = () => {
    const size = { width: Math.round(toPx(width, unit)), height: Math.round(toPx(height, unit)) }
    const designMetadata = unit === 'px' ? undefined : { source_px_per_inch: dpi, source_unit: unit }
    const pages = [blankPage(size, t('editor:pages.numbered', 'Page {{number}}', { number: 1 }))]
    const said = { category: collection }
    create({ id, workspaceId, name: name.trim(), pages, designMetadata, said })
  }
  return (
    <Dialog
      size="lg"
      title={t('new', 'New Template')}
      text={t('newText', 'Others can use it once you publish it.')}
      onClose={onClose}
      action={
        tab === 'new'
          ? {
              label: t('create', 'Create template'),
              loading: isCreating,
              disabled: !isOnline || !name.trim() || !isPossibleSize(chosen.size),
              onClick: begin,
            }
          : undefined
      }
    >
      <div className="grid gap-5">
        <Tabs
          label={t('new', 'New Template')}
          value={tab}
          onChange={setTab}
          tabs={[
            { value: 'new', label: t('projects:tabs.new', 'New') },
            { value: 'import', label: t('projects:tabs.import', 'Import') },
          ]}
        />
        {tab === 'import' ? (
          <ImportTab isTemplate collection={collection} isOnline={isOnline} onClose={onClose} />
        ) : (
          <>
            <TextField label={t('name', 'Name')} value={name} maxLength={200} onChange={setName} />
            <SizeChoice presets={presets} chosen={chosen} onChange={setChosen} />
          </>
        )}
      </div>
    </Dialog>
  )
}
