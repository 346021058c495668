/*
 * Offers a picture in a list of set sizes, with one choice of fit, format and quality for all of
 * them. For each size it learns from the measures of the stored file whether it can be had and how
 * far it must be enlarged. A click then either explains the refusal in a toast or hands the order
 * to the shared actions object, which does the work and tells by name what is being prepared.
 */
import { Download } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Fit, PictureFormat } from '~/modules/files/services/downloads'
import { storedFile, type LibraryFile } from '~/modules/files/services/libraryFile'
import { availabilityOf, inSize, sizePresets, type SizePreset } from '~/modules/files/services/sizePresets'
import { Progress } from '~/shared/ui/Progress'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { Slider } from '~/shared/ui/Slider'
import type { FileActions } from './useFileActions'

/** A picture in a named size, in the form that one needs. */
export function DownloadPresetsPanel({ file, actions }: { file: LibraryFile; actions: FileActions }) {
  const { t } = useTranslation('dam')
  const [fit, setFit] = useState<Fit>('cover')
  const [format, setFormat] = useState<PictureFormat>('image/jpeg')
  // Kept in percent, as the slider shows it.
  const [quality, setQuality] = useState(90)
  const source = storedFile(file)

  // `reason` is also the switch: a text refuses the size and is shown, undefined lets the download
  // go on. A mere warning about upscaling must therefore not be passed in, or it would block a
  // size that can be had.
  const choose = (preset: SizePreset, reason: string | undefined) => {
    if (reason) {
      const title = t('downloadPresets.sizeNotAvailable', 'Size not available')
      return showToast({ kind: 'error', title, text: reason })
    }
    // 90 on the slider goes out as 0.9. For PNG the slider is hidden but the number is still sent
    // along, and the state keeps it for a return to JPG or WebP.
    const look = { fit, format, quality: quality / 100 }
    // The name is the translated one, because each row below compares its own translated name with
    // actions.preparing to know whether to show the ring. Both have to be made in the same way, or
    // the ring would not appear.
    actions.downloadSize({ name: t(preset.name.key, preset.name.english), ...inSize(file.name, preset, look) })
  }
  return (
    <section className="mt-5 border-t pt-4">
      <h3 className="mb-3 text-sm font-semibold">{t('downloadPresets.title', 'Download in another size')}</h3>
      <div className="grid gap-3">
        <div className="flex flex-wrap gap-2">
          <SegmentedRadioGroup
            size="sm"
            hideLabel
            label={t('downloadPresets.fit', 'Fit')}
            value={fit}
            onChange={setFit}
            options={[
              { value: 'cover', label: t('downloadPresets.cover', 'Fill') },
              { value: 'contain', label: t('downloadPresets.contain', 'Whole') },
            ]}
          />
          <SegmentedRadioGroup
            size="sm"
            hideLabel
            label={t('downloadPresets.format', 'Format')}
            value={format}
            onChange={setFormat}
            options={[
              { value: 'image/jpeg', label: 'JPG' },
              { value: 'image/png', label: 'PNG' },
              { value: 'image/webp', label: 'WebP' },
            ]}
          />
        </div>
        {format !== 'image/png' && (
          <Slider
            size="sm"
            label={t('downloadPresets.quality', 'Quality')}
            min={10}
            value={quality}
            onChange={setQuality}
            unit="%"
          />
        )}
        <ul>
          {sizePresets.map((preset) => {
            const { id, width, height } = preset
            const name = t(preset.name.key, preset.name.english)
            // upscalePct has two uses: for a size that can't be had it tells how much would be
            // needed, for one that can it is a warning.
            const { isAvailable, upscalePct } = availabilityOf(preset, source)
            const sizes = { originalWidth: source.width, originalHeight: source.height, upscalePct }
            // Too small gives the refusal, available with a percentage gives the warning, and
            // otherwise there is no remark. The test is for undefined and not for truth, so a
            // percentage of 0 would still be written out.
            const remark = !isAvailable
              ? t(
                  'downloadPresets.tooSmall',
                  'Original image ({{originalWidth}}x{{originalHeight}}) is too small. Would require {{upscalePct}}% upscaling.',
                  sizes,
                )
              : upscalePct !== undefined
                ? t('downloadPresets.willUpscale', 'Will be upscaled {{upscalePct}}% from original', sizes)
                : undefined
            // aria-disabled, unlike disabled, leaves the button open to focus and clicks, so a
            // person can press a size that can't be had and be told why. For a size that is only
            // upscaled, the remark is shown in the row but undefined goes to choose, and the
            // download starts.
            return (
              <li key={id}>
                <button
                  type="button"
                  aria-disabled={!isAvailable}
                  onClick={() => choose(preset, isAvailable ? undefined : remark)}
                  className="ring-inset-focus flex min-h-9 w-full items-center gap-2 rounded-sm px-2 py-1.5 text-start text-sm hover:bg-hover aria-disabled:text-subtle-foreground pointer-coarse:min-h-11"
                >
                  <span className="min-w-0 flex-1">
                    <span className="flex gap-2">
                      <span className="flex-1">{name}</span>
                      <bdi className="tnum text-muted-foreground">
                        {width} × {height}
                      </bdi>
                    </span>
                    {remark && <span className="block text-xs text-muted-foreground">{remark}</span>}
                  </span>
                  {actions.preparing === name ? (
                    <Progress variant="ring" label={t('common:download.preparing', 'Preparing download...')} />
                  ) : (
                    <Download size={14} className="text-subtle-foreground" aria-hidden />
                  )}
                </button>
              </li>
            )
          })}
        </ul>
      </div>
    </section>
  )
}
