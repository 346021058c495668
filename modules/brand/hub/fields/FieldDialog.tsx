/*
 * Shows the dialog in which a field is made or edited, and writes it to the workspace. A stored
 * placeholder is first flattened into form values, where folders, assets and profile part stand
 * side by side whichever source is chosen. A change of kind or source adjusts the values that
 * depend on it, and the form's check decides whether saving starts. On saving, the values are
 * folded back into a kind, its metadata and a binding that holds only what the chosen source
 * needs. The choice of brand assets is a component of its own that works on the same form.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useBrandAssetList } from '~/modules/brand/hub/useBrandAssetList'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { type JsonObject, jsonText } from '~/packages/db/jsonObject'
import { foldersQuery } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import { type BrandPlaceholder, isFreeInput, kindOfField, storedKind } from '~/shared/brand/placeholders'
import { createPlaceholder, type PlaceholderFields, updatePlaceholder } from '~/shared/brand/placeholdersData'
import { kindLooks } from '~/shared/merging/kindLooks'
import type { PlaceholderKind } from '~/shared/merging/placeholderKind'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { portraitField, profileFields } from './profileFields'

const kinds: PlaceholderKind[] = ['text', 'image', 'logo', 'color', 'video', 'qr']
type Source = NonNullable<PlaceholderFields['source_type']>
type Scope = 'all' | 'folders' | 'assets'

/**
 * A binding is loose JSON, so its shape has to be tested: ['a', 3, null] gives ['a'], and a
 * missing or single value gives an empty list.
 */
const idsIn = (value: unknown): string[] =>
  Array.isArray(value) ? value.filter((one): one is string => typeof one === 'string') : []

type Values = {
  name: string
  kind: PlaceholderKind
  source: Source
  profileField: string
  scope: Scope
  folders: string[]
  assets: string[]
}

/**
 * Also serves to test a stored scope: one that is not listed here is read as 'all'.
 */
const scopes: Scope[] = ['all', 'folders', 'assets']

/**
 * Without a field this gives the start values of a new one: text, typed in by each person, scope
 * 'all'. A field that is neither free input nor from the brand counts as one from the profile,
 * whatever its source_type says.
 */
function valuesOf(field: BrandPlaceholder | undefined): Values {
  const binding: JsonObject = field?.binding ?? {}
  return {
    name: field?.name ?? '',
    kind: field ? kindOfField(field) : 'text',
    source:
      !field || isFreeInput(field)
        ? 'free_input'
        : field.source_type === 'brand_asset'
          ? 'brand_asset'
          : 'user_profile',
    profileField: jsonText(binding.profile_field_id),
    scope: scopes.find((scope) => scope === binding.scope) ?? 'all',
    folders: idsIn(binding.folder_ids),
    assets: idsIn(binding.asset_ids),
  }
}

/** What is stored of where the value comes from. */
function bindingOf({ source, profileField, scope, folders, assets }: Values): PlaceholderFields['binding'] {
  // Only the part that belongs to the source is kept. With source 'brand_asset' and scope
  // 'folders', folders ['f1'] and assets ['a1'] become { scope: 'folders', folder_ids: ['f1'] },
  // and the chosen asset is dropped.
  if (source === 'user_profile') return { profile_field_id: profileField }
  if (source === 'free_input') return {}
  return {
    scope,
    ...(scope === 'folders' && { folder_ids: folders }),
    ...(scope === 'assets' && { asset_ids: assets }),
  }
}

type Props = { field?: BrandPlaceholder; onClose: () => void }

/** Names something that templates may ask for, and says who or what answers. */
export function FieldDialog({ field, onClose }: Props) {
  const { t } = useTranslation('brand')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  // Sent again, it is still the same one.
  const [id] = useState(() => field?.id ?? crypto.randomUUID())
  // Each check gives either false or the message to show. A list or profile part is required only
  // while its source and scope are chosen, because otherwise its input is not on screen and nobody
  // could fill it in. A name of spaces alone counts as missing.
  const form = useForm<Values>(
    () => valuesOf(field),
    ({ name, source, profileField, scope, folders, assets }) => ({
      name: !name.trim() && t('fields.nameMissing', 'Give the field a name'),
      profileField:
        source === 'user_profile' && !profileField && t('fields.profileMissing', 'Choose a part of the profile'),
      folders:
        source === 'brand_asset' &&
        scope === 'folders' &&
        folders.length === 0 &&
        t('fields.folderMissing', 'Choose a folder'),
      assets:
        source === 'brand_asset' &&
        scope === 'assets' &&
        assets.length === 0 &&
        t('fields.assetMissing', 'Choose at least one'),
    }),
  )
  const { values, change, check } = form
  const save = useMutation({
    mutationFn: async () => {
      // The chosen kind is stored in two parts, a kind and some metadata, so both are taken from
      // here and not straight from the form.
      const { kind, metadata } = storedKind(values.kind)
      // Order matters in the metadata: the field's own entries come first, the former field_kind
      // is blanked, and the new metadata comes last so that it wins.
      const fields = {
        name: values.name.trim(),
        kind,
        // Templates from before know the field by what else stands there.
        metadata: { ...field?.metadata, field_kind: undefined, ...metadata },
        source_type: values.source,
        binding: bindingOf(values),
      }
      if (field) await updatePlaceholder(id, fields)
      else await createPlaceholder({ id, workspaceId, ...fields })
    },
    onSuccess: onClose,
    // Runs after a failure as well. On success the dialog is closed before this starts; after a
    // failure it stays open, and its button keeps loading until both lists are refreshed.
    onSettled: () =>
      Promise.all(
        ['workspace-placeholders', 'filled-places'].map((list) =>
          queryClient.invalidateQueries({ queryKey: [list, workspaceId] }),
        ),
      ),
    meta: { failureTitle: t('notSaved', 'This could not be saved') },
  })
  const isPicture = values.kind === 'image'
  // The profile is offered for these kinds alone: a portrait for an image, the written parts for
  // text and qr. Logo, color and video have to be typed in or come from the brand.
  const hasProfile = isPicture || values.kind === 'text' || values.kind === 'qr'
  /** What a kind cannot take is forgotten with the former one. */
  const changeKind = (kind: PlaceholderKind) => {
    const keepsProfile = kind === 'text' || kind === 'qr'
    // Going from text to color with the profile as source falls back to free input, since color
    // offers no profile choice. Going from image to text keeps the profile as source.
    const source = values.source === 'user_profile' && !keepsProfile && kind !== 'image' ? 'free_input' : values.source
    // Assets are emptied because they were picked from the list of the former kind. The profile
    // part is emptied too, so that it must be chosen anew, except for an image, where the portrait
    // is the one option. Scope and folders stay, as the list of folders does not depend on the
    // kind.
    change({ kind, source, assets: [], profileField: kind === 'image' ? portraitField.value : '' })
  }
  return (
    <Dialog
      title={field ? t('fields.edit', 'Edit field') : t('fields.new', 'New field')}
      onClose={onClose}
      action={{
        label: field ? t('common:save', 'Save') : t('fields.create', 'Create field'),
        loading: save.isPending,
        onClick: () => check() && save.mutate(),
      }}
    >
      <div className="grid gap-4">
        <TextField {...form.field('name')} label={t('name', 'Name')} required maxLength={100} />
        <Select
          label={t('fields.kind', 'Filled with')}
          value={values.kind}
          onChange={changeKind}
          options={kinds.map((kind) => {
            const { icon, one } = kindLooks[kind]
            return { value: kind, icon, label: t(one.key, one.english) }
          })}
        />
        <RadioGroup
          label={t('fields.source', 'Where it comes from')}
          value={values.source}
          onChange={(source) => change({ source, profileField: isPicture ? portraitField.value : values.profileField })}
          options={[
            { value: 'free_input', label: t('fields.typed', 'Each person fills it in') },
            ...(hasProfile ? [{ value: 'user_profile' as const, label: t('fields.ofProfile', 'Their profile') }] : []),
            { value: 'brand_asset', label: t('fields.ofBrand', 'The brand') },
          ]}
        />
        {values.source === 'user_profile' && (
          <Select
            {...form.field('profileField')}
            label={t('fields.profileField', 'Part of the profile')}
            required
            options={(isPicture ? [portraitField] : profileFields).map(({ value, label }) => ({
              value,
              label: t(label.key, label.english),
            }))}
          />
        )}
        {values.source === 'brand_asset' && <BrandChoice form={form} />}
      </div>
    </Dialog>
  )
}

/** All of a kind that the brand has, that of some folders, or some things alone. */
function BrandChoice({ form }: { form: ReturnType<typeof useForm<Values>> }) {
  const { t } = useTranslation('brand')
  const { values, change, field } = form
  // Both lists are asked for as soon as the brand is the source, whichever scope is chosen, and
  // count as empty until they arrive.
  const { data: folders = [] } = useQuery(foldersQuery('brand', useAssetPlace()))
  // The asset list knows colors as 'color_palette'; the other kinds go by the same word in both
  // places.
  const { data: assets = [] } = useBrandAssetList(values.kind === 'color' ? 'color_palette' : values.kind)
  const named = (list: { id: string; name: string }[]) => list.map(({ id, name }) => ({ value: id, label: name }))
  return (
    <>
      <Select
        label={t('fields.scope', 'Part of the brand')}
        value={values.scope}
        onChange={(scope) => change({ scope })}
        options={[
          { value: 'all', label: t('fields.all', 'Everything of this kind') },
          { value: 'folders', label: t('fields.folders', 'Some folders') },
          { value: 'assets', label: t('fields.assets', 'Only what I choose') },
        ]}
      />
      {values.scope === 'folders' && (
        <MultiSelect {...field('folders')} label={t('fields.folders', 'Some folders')} options={named(folders)} />
      )}
      {values.scope === 'assets' && (
        <MultiSelect {...field('assets')} label={t('fields.assets', 'Only what I choose')} options={named(assets)} />
      )}
    </>
  )
}
