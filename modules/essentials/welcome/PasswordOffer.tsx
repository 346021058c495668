import { useState } from 'react'
import { useLocation } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { tabText } from '~/packages/db/textStore'

const OfferedPassword = promptPart(() => import('./OfferedPassword').then((file) => file.OfferedPassword))

const firstPageKey = 'zorvex:first_page'

/** False on the page to which the sign-in led: there people came for something. */
function useIsPastFirstPage(): boolean {
  const { pathname } = useLocation()
  const [first] = useState(() => {
    const known = tabText.get(firstPageKey)
    if (!known) tabText.set(firstPageKey, pathname)
    return known ?? pathname
  })
  return pathname !== first
}

export const PasswordOffer = () => useIsPastFirstPage() && <OfferedPassword />
