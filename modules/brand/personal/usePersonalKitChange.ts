import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Json } from '~/packages/db/database.types'
import { useCreatePersonalAsset, useUpdatePersonalAsset } from '~/shared/brand/assets/useBrandAssets'
import { personalKitClass, type PersonalKitData } from '~/shared/brand/personalKit'

/** Writes colours or typefaces into a person's kit, or begins one with them. What else lies in it stays. */
export function usePersonalKitChange(kitId: string | null) {
  const { t } = useTranslation('brand')
  const meta = { failureTitle: t('personal.notSaved', 'Your brand could not be saved') }
  const create = useCreatePersonalAsset(meta)
  const update = useUpdatePersonalAsset(meta)
  const [newId] = useState(() => crypto.randomUUID())
  /** One change after the other, so that the last one stays; the first may have to begin the kit. */
  const last = useRef(Promise.resolve(kitId))
  const save = (part: Partial<Pick<PersonalKitData, 'colors' | 'fonts'>>) => {
    const data: Json = JSON.parse(JSON.stringify(part))
    last.current = last.current.then(async (begun) => {
      const id = kitId ?? begun
      const name = t('nav:myBrand', 'My Brand')
      const written = id
        ? update.mutateAsync({ id, data }).then(() => id)
        : create.mutateAsync({ id: newId, name, asset_class: personalKitClass, data }).then(() => newId)
      // What failed is told by the mutation.
      return written.catch(() => id)
    })
  }
  return { save, isBeginning: create.isPending }
}
