import { useState } from 'react'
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
  // Sent again, it is still the same one.
  const [newId] = useState(() => crypto.randomUUID())
  const save = (part: Partial<Pick<PersonalKitData, 'colors' | 'fonts'>>) => {
    const data: Json = JSON.parse(JSON.stringify(part))
    if (kitId) update.mutate({ id: kitId, data })
    else create.mutate({ id: newId, name: t('nav:myBrand', 'My Brand'), asset_class: personalKitClass, data })
  }
  return { save, isBeginning: create.isPending }
}
