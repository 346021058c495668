import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { ArtworkChoice } from '~/modules/photos/fitting/ArtworkChoice'
import { ArtworkTile } from '~/modules/photos/fitting/ArtworkTile'
import { section, sectionHeading } from '~/modules/photos/inspector/section'
import type { Artwork } from '~/modules/photos/model/fitted'
import { useAIHere } from '~/modules/photos/results/useAIHere'
import { useChosenLayers, usePhotoEditor } from '~/modules/photos/screen/photoEditor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { MissingAI } from '~/shared/connections/MissingAI'
import { Button } from '~/shared/ui/Button'
import { Select } from '~/shared/ui/Select'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { TextField } from '~/shared/ui/TextField'
import { type Product, products, type SceneStyle, sceneStyles } from './mockupPrompt'

const styleLabels = {
  studio: text('photos:products.studio', 'Studio'),
  lifestyle: text('photos:products.lifestyle', 'At home'),
  editorial: text('photos:products.editorial', 'Magazine'),
  minimal: text('photos:products.minimal', 'Plain'),
}

/** What is on the product: a chosen design, else the layer in hand. */
function OnProduct({ artwork, onChoose }: { artwork?: Artwork; onChoose: (artwork: Artwork) => void }) {
  const { t } = useTranslation('photos')
  const [layer] = useChosenLayers()
  const [isChoosing, setChoosing] = useState(false)
  const name = artwork?.name ?? layer?.name
  return (
    <div className="grid grid-cols-[minmax(0,1fr)] gap-2">
      <div className="flex items-center gap-2">
        {artwork && <ArtworkTile src={artwork.src} />}
        <span className="min-w-0 flex-1">
          <span className="block text-xs text-muted-foreground">{t('products.shows', 'Shows')}</span>
          <span className="block truncate text-sm">{name ?? t('products.nothing', 'No design yet')}</span>
        </span>
        <Button size="sm" variant="secondary" aria-expanded={isChoosing} onClick={() => setChoosing(!isChoosing)}>
          {artwork ? t('fitting.change', 'Change') : t('fitting.choose', 'Choose')}
        </Button>
      </div>
      {isChoosing && (
        <ArtworkChoice
          onChoose={(chosen) => {
            onChoose(chosen)
            setChoosing(false)
          }}
        />
      )}
    </div>
  )
}

/** Has a picture of a product made. Only for those who may use AI. */
export function ProductSection() {
  const { t } = useTranslation('photos')
  const editor = usePhotoEditor()
  const { mayUse, isConnected } = useAIHere()
  const [layer] = useChosenLayers()
  const [productId, setProduct] = useState<Product['id']>('tote')
  const [style, setStyle] = useState<SceneStyle>('studio')
  const [framing, setFraming] = useState<'whole' | 'close-up'>('whole')
  const [name, setName] = useState('')
  const [artwork, setArtwork] = useState<Artwork>()
  if (!mayUse) return null
  const product = products.find(({ id }) => id === productId) ?? products[0]
  const styleOptions = sceneStyles.map((value) => {
    const { key, english } = styleLabels[value]
    return { value, label: t(key, english) }
  })
  const make = async () => {
    const { generateMockup, renderLayerAlone } = await import('./generateMockup')
    const shown = artwork ?? (layer && (await renderLayerAlone(editor, layer.id)))
    const chosenStyle = styleOptions.find(({ value }) => value === style)?.label ?? ''
    const label = t('products.named', '{{product}}, {{style}}', {
      product: t(product.label.key, product.label.english),
      style: chosenStyle.toLocaleLowerCase(),
    })
    void generateMockup(editor, {
      product,
      style,
      framing,
      name,
      artwork: shown,
      label,
      isConnected: isConnected === true,
    })
  }
  return (
    <section className={section}>
      <h2 className={sectionHeading}>{t('products.title', 'Make a product image')}</h2>
      <div className="grid grid-cols-2 gap-2">
        <Select
          size="sm"
          label={t('products.product', 'Product')}
          value={productId}
          onChange={setProduct}
          options={products.map(({ id, label }) => ({ value: id, label: t(label.key, label.english) }))}
        />
        <Select
          size="sm"
          label={t('products.style', 'Style')}
          value={style}
          onChange={setStyle}
          options={styleOptions}
        />
      </div>
      <SegmentedRadioGroup
        size="sm"
        isWide
        label={t('products.framing', 'Distance')}
        hideLabel
        value={framing}
        onChange={setFraming}
        options={[
          { value: 'whole', label: t('products.whole', 'Whole') },
          { value: 'close-up', label: t('products.closeUp', 'Close up') },
        ]}
      />
      <OnProduct artwork={artwork} onChoose={setArtwork} />
      {isConnected && (
        <TextField
          size="sm"
          label={t('products.name', 'Name of the design')}
          maxLength={200}
          value={name}
          onChange={setName}
        />
      )}
      {isConnected === false && (
        <MissingAI
          text={t('products.noProvider', 'AI is not available here yet. The image is drawn from the built-in scenes.')}
        />
      )}
      <Button size="sm" icon={Sparkles} disabled={isConnected === undefined} loading={false} onClick={make}>
        {t('products.make', 'Make image')}
      </Button>
    </section>
  )
}
