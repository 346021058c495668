/*
 * Draws a shop's active products into the editor canvas, inside the parts that carry the products
 * attribute. The project leads to its site and the site's storefront id to the products. An effect
 * then writes their cards straight into the DOM elements and leaves the components of the page
 * alone. It draws once at the start and again on editor events, until the effect is cleaned up.
 */
import { useQuery } from '@tanstack/react-query'
import type { Component, Editor } from 'grapesjs'
import { useEffect } from 'react'
import { siteOfProjectQuery } from '~/modules/websites/publishing/sitesData'
import { productCards } from '~/packages/core/storefront/productMarkup'
import { chosenProducts } from '~/packages/core/storefront/storefrontProduct'
import { translations } from '~/packages/core/translations'
import { storefrontProductsQuery } from './storefrontData'

export const productsAttribute = 'data-products'

/** What the shop of a project's site offers to visitors. */
export function useShopOfProject(projectId: string) {
  const { data: site } = useQuery(siteOfProjectQuery(projectId))
  const { data } = useQuery(storefrontProductsQuery(site?.storefront_id ?? ''))
  return { site, products: data?.filter(({ status }) => status === 'active') }
}

/** Shows the products of the shop where a page has room for them. Visitors get them anew each time, so the page itself stays as it is. */
export function useShownProducts(projectId: string, builder: Editor | undefined): void {
  const { products } = useShopOfProject(projectId)
  useEffect(() => {
    // Without an editor or an active product nothing is drawn and no listener is added, so there
    // is nothing to clean up either.
    if (!builder || !products?.length) return undefined
    const show = (part: Component) => {
      const wanted = part.getAttributes()[productsAttribute]
      const element = part.getEl()
      // A part that is not rendered yet has no element; its mount event brings it here again.
      if (typeof wanted !== 'string' || !element) return
      element.innerHTML = productCards(chosenProducts(products, wanted), translations.language)
      // The canvas may be a frame with a window of its own, and its elements are not instances of
      // this window's HTMLElement. Without pointer events, a click lands on the part instead of a
      // link within a card.
      for (const child of element.children)
        if (child instanceof (child.ownerDocument.defaultView ?? globalThis).HTMLElement)
          child.style.pointerEvents = 'none'
    }
    const showAll = () => {
      for (const part of builder.getWrapper()?.find(`[${productsAttribute}]`) ?? []) show(part)
    }
    showAll()
    const events = 'component:mount component:update:attributes component:update:components'
    builder.on(events, show)
    builder.on('page:select canvas:frame:load', showAll)
    // The listeners are found by identity, so these must be the same two functions that were
    // registered above.
    return () => {
      builder.off(events, show)
      builder.off('page:select canvas:frame:load', showAll)
    }
  }, [builder, products])
}
