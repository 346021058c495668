/*
 * Leads font files through two steps: gathering them, then reviewing what was found in them. The
 * result of the analysis decides which step is shown; as long as there is none, files can still be
 * added or removed. The families are worked out anew on each render from that result and the
 * families already known, and the person's ticks are kept apart as a list of excluded files.
 * Saving sends only what is left after the exclusions, with the tags and the folder.
 */
import { useMutation } from '@tanstack/react-query'
import { CircleAlert } from 'lucide-react'
import { useEffect, useState } from 'react'
import { isNetworkFailure } from '~/packages/core/errors/isNetworkFailure'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { fileClasses } from '~/modules/brand/services/fileClasses'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { FileDrop } from '~/shared/ui/FileDrop'
import { showToast } from '~/shared/ui/showToast'
import { Tag } from '~/shared/ui/Tag'
import { TagInput } from '~/shared/ui/TagInput'
import { familiesOf, type FoundFamily, hasForm, isReadable, type ParsedFont } from './fontFamilies'
import { analyzeFontFiles } from './fontFamiliesData'
import { useFontChanges, useWorkspaceFontFamilies } from './useFontChanges'

type Props = { files: File[]; folderId: string | null; onClose: () => void }

/** Takes font files, sorts them into families, and keeps those that the person wants. */
export function FontUploadDialog({ files: dropped, folderId, onClose }: Props) {
  const { t } = useTranslation('brand')
  const { save } = useFontChanges()
  const { data: known = [] } = useWorkspaceFontFamilies()
  // The dropped files are only the start; later ones are added here. The drop area knows each by
  // its position, so that two files of the same name can be removed one by one.
  const [files, setFiles] = useState(dropped)
  // Undefined means that nobody has changed a tick yet, and the defaults hold. An empty list is
  // something else: everything is wanted, even forms that the family already has.
  const [excluded, setExcluded] = useState<File[]>()
  const [tags, setTags] = useState<string[]>([])
  const analyze = useMutation({
    meta: { tellsFailure: true },
    mutationFn: () => analyzeFontFiles(files),
    onError: (error) => {
      // The text of a network failure is not shown. It leads to the general title, and so does an
      // error with an empty message.
      const said = isNetworkFailure(error) ? '' : error.message
      showToast({ kind: 'error', title: said || t('brandHub.analyzeFontsFailed', 'Failed to analyze fonts') })
    },
  })
  // Stays undefined until the analysis has succeeded, and with that keeps the dialog in its first
  // step.
  const found = analyze.data && familiesOf(analyze.data, known)
  // What a family has already is left out until somebody wants it again.
  const isOut = (font: { file: File; weights: number[]; style: 'normal' | 'italic' }, family: FoundFamily) =>
    excluded?.includes(font.file) ?? hasForm(family.known, font)
  // Gives the files that are out at this moment, whether by default or by choice, so that both
  // saving and the first change of a tick can start from it.
  const outOf = (families: FoundFamily[]) =>
    families.flatMap((family) => family.fonts.filter((font) => isOut(font, family)).map(({ file }) => file))
  const saveReviewedFonts = () => {
    const out = outOf(found ?? [])
    // Files are compared as objects and not by name. A family that has lost all its fonts is
    // dropped as well, so that no empty one is sent.
    const families = (found ?? [])
      .map((family) => ({ ...family, fonts: family.fonts.filter(({ file }) => !out.includes(file)) }))
      .filter(({ fonts }) => fonts.length > 0)
    // With nothing to save the dialog says so and closes, without a request.
    if (families.length === 0) {
      const title = t('brandHub.noFontsToSaveAllWereExcluded', 'No fonts to save — all were excluded.')
      showToast({ kind: 'info', title })
      return onClose()
    }
    // Closes on success alone, so the ticks and tags are still there for another try after a
    // failure.
    save.mutate({ families, tags, folderId }, { onSuccess: onClose })
  }
  return (
    <Dialog
      size="lg"
      title={found ? t('fonts.review', 'Review fonts') : t('fonts.upload', 'Upload fonts')}
      isFilled={found !== undefined}
      onClose={onClose}
      action={
        found
          ? { label: t('fonts.save', 'Save fonts'), loading: save.isPending, onClick: saveReviewedFonts }
          : {
              label: t('fonts.goOn', 'Continue'),
              loading: analyze.isPending,
              disabled: files.length === 0,
              onClick: () => analyze.mutate(),
            }
      }
    >
      {found ? (
        <div className="grid gap-6">
          <Unreadable fonts={analyze.data ?? []} />
          {found.map((family) => (
            <FamilyReview
              key={family.family}
              family={family}
              isOut={(font) => isOut(font, family)}
              onChange={(file, isIn) => {
                // The first change turns the defaults into a fixed list. Say A is out because the
                // family has it, and B and C are in: unticking B gives [A, B], and ticking A after
                // that gives [B].
                const out = outOf(found)
                setExcluded(isIn ? out.filter((one) => one !== file) : [...out, file])
              }}
            />
          ))}
          {found.some(({ known: before }) => !before) && (
            <TagInput label={t('fonts.newTags', 'Tags for the new families')} value={tags} onChange={setTags} />
          )}
        </div>
      ) : (
        <FileDrop
          label={t('fonts.files', 'Font files')}
          help={t('fonts.formats', 'TTF, OTF, WOFF or WOFF2, up to 20 MB each')}
          multiple
          accept={fileClasses.font?.accept}
          maxBytes={20 * 1024 * 1024}
          uploads={files.map((file, index) => ({ id: String(index), name: file.name }))}
          onFiles={(more) => setFiles([...files, ...more])}
          onRemove={(id) => setFiles(files.filter((_, index) => String(index) !== id))}
        />
      )}
    </Dialog>
  )
}

function Unreadable({ fonts }: { fonts: ParsedFont[] }) {
  const { t } = useTranslation('brand')
  // These are listed above the families, because a file that could not be read would otherwise be
  // missing without a word. The size is tested first: one above 20 * 1024 * 1024 = 20,971,520
  // bytes is called too large, any other is called damaged or no font.
  const refused = fonts.filter((font) => !isReadable(font))
  if (refused.length === 0) return null
  return (
    <ul role="alert" className="grid gap-1.5 rounded-md bg-red-soft px-3 py-2.5 text-sm text-red-text">
      {refused.map(({ file }) => (
        <li key={file.name} className="flex items-center gap-2">
          <CircleAlert size={16} className="shrink-0" aria-hidden />
          {file.size > 20 * 1024 * 1024
            ? t('fonts.tooLarge', '{{name}} is larger than 20 MB', { name: file.name })
            : t('fonts.noFont', '{{name}} is not a font, or it is damaged', { name: file.name })}
        </li>
      ))}
    </ul>
  )
}

type FamilyProps = {
  family: FoundFamily
  isOut: (font: FoundFamily['fonts'][number]) => boolean
  onChange: (file: File, isIn: boolean) => void
}

/**
 * Holds no state of its own: whether a font is ticked is asked of the dialog, and each change goes
 * back there by file. A form that the family already has is marked as such even when it is ticked
 * again.
 */
function FamilyReview({ family: { family, fonts, known }, isOut, onChange }: FamilyProps) {
  const { t } = useTranslation('brand')
  return (
    <section aria-label={family}>
      <h3 className="flex items-center gap-2 text-sm font-semibold">
        {family}
        {known && <Tag>{t('fonts.joins', 'Added to the family you have')}</Tag>}
      </h3>
      <ul>
        {fonts.map((font, index) => (
          <li key={index} className="flex min-h-14 items-center gap-3 border-b last:border-0">
            <Checkbox
              hideLabel
              label={`${family} ${font.subfamily}`}
              value={!isOut(font)}
              onChange={(isIn) => onChange(font.file, isIn)}
            />
            <span className="min-w-0 flex-1">
              <Line font={font} />
              <span className="block truncate text-xs text-muted-foreground">
                {[font.subfamily, font.weights.join(', ')].join(' · ')}
                {hasForm(known, font) && ` · ${t('fonts.hasForm', 'The family already has this style')}`}
              </span>
            </span>
          </li>
        ))}
      </ul>
    </section>
  )
}

/**
 * Shared by all lines, so that each gets a name of its own and no two files answer to the same
 * font family.
 */
let count = 0

/** A line set in a file that is not stored yet. */
function Line({ font: { file, weight, style } }: { font: FoundFamily['fonts'][number] }) {
  const { t } = useTranslation('brand')
  // Drawn once for each mounted line and kept across renders, since the style and the loaded face
  // must agree on it.
  const [name] = useState(() => `font under review ${count++}`)
  useEffect(() => {
    const face = file.arrayBuffer().then((bytes) => new FontFace(name, bytes).load())
    // A face that fails to load becomes undefined, and the line is then shown in a fallback
    // typeface. Adding gives back the set, which is truthy, so the result is the face itself.
    const added = face.then((one) => document.fonts.add(one) && one).catch(() => undefined)
    // Waits for the loading before it removes the face. A line that goes away early would
    // otherwise leave behind a face that was added after it had gone.
    return () => void added.then((one) => one && document.fonts.delete(one))
  }, [file, name])
  return (
    <span
      dir="auto"
      style={{ fontFamily: `"${name}"`, fontWeight: weight, fontStyle: style }}
      className="block truncate text-lg"
    >
      {t('kit.pangram', 'The quick brown fox jumps over the lazy dog')}
    </span>
  )
}
