import { useQuery } from '@tanstack/react-query'
import { ImageUp } from 'lucide-react'
import { useEffect, useEffectEvent, useState } from 'react'
import { Link, useSearchParams } from 'react-router'
import { OpeningEditor } from '~/modules/create/services/access/OpeningEditor'
import type { StoredPhoto } from '~/modules/photos/document/openPhoto'
import { photoLayouts } from '~/modules/photos/document/fields'
import { layeredKindOf, layeredTypes } from '~/modules/photos/importing/layeredKind'
import { useLayerImport } from '~/modules/photos/importing/useLayerImport'
import { pictureTypes } from '~/modules/photos/pixels/readPicture'
import { TemplateTiles } from '~/modules/photos/templates/TemplateTiles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type PendingImport, readPendingImport, removePendingImport } from '~/packages/core/files/pendingImport'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { useBrandSwatches } from '~/shared/brand/brandColors'
import { chooseFile } from '~/shared/files/chooseFile'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { NumberField } from '~/shared/ui/NumberField'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { ColorPicker } from '~/shared/ui/ColorPicker'
import { begun, blankPhoto, photoOfFile } from './beginPhoto'
import { LayoutTile } from './LayoutTile'
import { recentPhotosQuery } from './recentPhotos'

type Props = { onBegin: (photo: StoredPhoto) => void }

function usePictureStart(onBegin: Props['onBegin']) {
  const { t } = useTranslation('photos')
  const workspaceId = useWorkspaceId()
  const [isReading, setReading] = useState(false)
  const { importFiles, dialog } = useLayerImport({
    workspaceId,
    hasPhoto: false,
    onLayers: async (name, imported) => {
      const { layers, width, height, dpi } = imported
      onBegin(begun(workspaceId, name, { layers, width, height, dpi }))
      const { tellImport } = await import('~/modules/photos/importing/finishLayerImport')
      tellImport(name, imported)
    },
    onPicture: async (file) => {
      const photo = await photoOfFile(file, workspaceId)
      if (!photo) throw new Error('The image could not be read')
      onBegin(photo)
    },
  })
  const tellOfFailure = (name: string) =>
    showToast({ kind: 'error', title: t('notRead', '{{name}} is not an image that can be opened here', { name }) })
  const take = async (file: File | undefined) => {
    if (!file || isReading) return
    if (layeredKindOf(file)) {
      setReading(true)
      await importFiles([file])
      setReading(false)
      return
    }
    setReading(true)
    const photo = await photoOfFile(file, workspaceId).catch(() => undefined)
    setReading(false)
    if (photo) onBegin(photo)
    else tellOfFailure(file.name)
  }
  const [search, setSearch] = useSearchParams()
  const isHandedOver = search.get('mode') === 'import'
  const assetId = search.get('damAssetId')
  const [isFetching, setFetching] = useState(assetId !== null)
  const takeHandedOver = useEffectEvent((waiting: PendingImport | undefined) => {
    setFetching(false)
    if (waiting?.importType !== 'psd') {
      if (assetId) tellOfFailure(search.get('damAssetName') ?? '')
      return
    }
    if (!assetId) void removePendingImport()
    setSearch(
      (before) => {
        for (const name of ['mode', 'damAssetId', 'damAssetName', 'damWorkspaceId']) before.delete(name)
        return before
      },
      { replace: true },
    )
    void take(new File([waiting.data], waiting.name, { type: waiting.type }))
  })
  // A file that was chosen elsewhere waits in the browser, or lies in the library.
  useEffect(() => {
    if (!isHandedOver) return
    const reading = assetId
      ? import('~/modules/files/services/readLibraryImport').then((file) => file.readLibraryImport(assetId))
      : readPendingImport()
    void reading.catch(() => undefined).then(takeHandedOver)
  }, [isHandedOver, assetId])
  return { take, isReading: isReading || isFetching, dialog }
}

const channels = (hex: string) => [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16) || 0)

function BlankForm({ onBegin }: Props) {
  const { t } = useTranslation('photos')
  const workspaceId = useWorkspaceId()
  const { data: swatches } = useBrandSwatches(workspaceId)
  const [size, setSize] = useState({ width: 1080, height: 1350 })
  const [ground, setGround] = useState<'color' | 'none'>('color')
  const [color, setColor] = useState('#ffffff')
  const [layout, setLayout] = useState<string>()
  const begin = async () => {
    const [r = 255, g = 255, b = 255] = channels(color)
    const background = { r, g, b, a: ground === 'none' ? 0 : 1 }
    const fieldName = (number: number) => t('field.name', 'Image {{number}}', { number })
    onBegin(
      await blankPhoto({ ...size, dpi: 300, background, layout }, t('untitled', 'Untitled'), fieldName, workspaceId),
    )
  }
  const side = (name: 'width' | 'height', label: string) => (
    <NumberField
      label={label}
      unit="px"
      min={1}
      max={12_000}
      decimals={0}
      value={size[name]}
      onChange={(value) => value && setSize({ ...size, [name]: value })}
    />
  )
  return (
    <section aria-labelledby="blank-photo" className="grid content-start gap-4">
      <h2 id="blank-photo" className="heading text-lg">
        {t('start.blank', 'Start with a blank image')}
      </h2>
      <div className="grid grid-cols-2 gap-4">
        {side('width', t('width', 'Width'))}
        {side('height', t('height', 'Height'))}
      </div>
      <div className="flex items-end gap-4">
        <SegmentedRadioGroup
          label={t('start.ground', 'Background')}
          value={ground}
          onChange={setGround}
          options={[
            { value: 'color', label: t('start.colored', 'Color') },
            { value: 'none', label: t('start.transparent', 'Transparent') },
          ]}
        />
        {ground === 'color' && (
          <ColorPicker
            label={t('start.color', 'Background color')}
            hideLabel
            onlySwatch
            swatches={swatches}
            value={color}
            onChange={setColor}
          />
        )}
      </div>
      <fieldset>
        <legend className="pb-2 text-sm font-medium">{t('start.layout', 'Layout')}</legend>
        <div className="grid grid-cols-4 gap-2 sm:grid-cols-8">
          {photoLayouts.map((one) => (
            <button
              key={one.id}
              type="button"
              aria-pressed={layout === one.id}
              aria-label={t('start.fields', '{{count}} images', { count: one.cells.length })}
              onClick={() => setLayout(layout === one.id ? undefined : one.id)}
              className={classes(
                'rounded-md border p-1',
                layout === one.id ? 'border-primary bg-primary-soft' : 'bg-card hover:bg-hover',
              )}
            >
              <LayoutTile layout={one} isSelected={layout === one.id} />
            </button>
          ))}
        </div>
      </fieldset>
      <div>
        <Button variant="primary" onClick={begin}>
          {t('start.create', 'Create image')}
        </Button>
      </div>
    </section>
  )
}

function RecentPhotos() {
  const { t } = useTranslation('photos')
  const { data = [] } = useQuery(recentPhotosQuery(useWorkspaceId()))
  if (data.length === 0) return null
  return (
    <section aria-labelledby="recent-photos" className="pt-10">
      <h2 id="recent-photos" className="heading pb-3 text-lg">
        {t('start.recent', 'Recent photos')}
      </h2>
      <ul className="grid grid-cols-2 gap-4 sm:grid-cols-[repeat(auto-fill,minmax(11rem,1fr))]">
        {data.map(({ id, name, thumbnail_url }) => (
          <li key={id}>
            <Link to={`/create/photo-editor?design=${id}`} className="group grid gap-2 rounded-lg">
              <span className="flex aspect-4/3 items-center justify-center overflow-hidden rounded-lg border bg-muted">
                {thumbnail_url && (
                  <img
                    src={resolveMediaSrc(thumbnail_url)}
                    alt=""
                    loading="lazy"
                    className="size-full object-contain"
                  />
                )}
              </span>
              <span className="truncate text-sm font-medium group-hover:underline">{name}</span>
            </Link>
          </li>
        ))}
      </ul>
    </section>
  )
}

/** Where a photo is begun, or gone on with. */
export function PhotoStart({ onBegin }: Props) {
  const { t } = useTranslation('photos')
  const workspaceId = useWorkspaceId()
  const { take, isReading, dialog } = usePictureStart(onBegin)
  const [isOver, setOver] = useState(false)
  return (
    <OpeningEditor>
      <div className="size-full overflow-y-auto px-4 py-6 md:px-8">
        <div className="mx-auto max-w-page">
          <h1 className="heading pb-4 text-xl">{t('start.title', 'Photo')}</h1>
          <div className="grid gap-8 lg:grid-cols-2">
            <div
              onDragOver={(event) => {
                event.preventDefault()
                setOver(true)
              }}
              onDragLeave={() => setOver(false)}
              onDrop={(event) => {
                event.preventDefault()
                setOver(false)
                void take(event.dataTransfer.files[0])
              }}
              className={classes(
                'flex min-h-72 flex-col items-center justify-center gap-3 rounded-lg border border-dashed px-6 text-center',
                isOver ? 'border-primary bg-primary-soft' : 'border-input bg-card',
              )}
            >
              <ImageUp size={28} className="text-muted-foreground" aria-hidden />
              <p className="heading text-lg">{t('start.drop', 'Drop an image here')}</p>
              <Button
                loading={isReading}
                onClick={() => chooseFile(`${pictureTypes},${layeredTypes}`, (file) => void take(file))}
              >
                {t('start.choose', 'Choose an image')}
              </Button>
              <p className="text-sm text-muted-foreground">
                {t('start.layered', 'PSD, PDF and SVG files open with their layers')}
              </p>
            </div>
            <BlankForm onBegin={onBegin} />
          </div>
          <TemplateTiles
            workspaceId={workspaceId}
            onTemplate={(content, name) => onBegin(begun(workspaceId, name, content))}
            title={t('tool.templates', 'Templates')}
            className="grid grid-cols-3 items-end gap-4 sm:grid-cols-[repeat(auto-fill,minmax(8rem,1fr))]"
          />
          <RecentPhotos />
        </div>
      </div>
      {dialog}
    </OpeningEditor>
  )
}
