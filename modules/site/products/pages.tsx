/*
 * Makes a page under /products for each product, with its title, its search words and the way to
 * load it.
 */
import { localizeProduct } from '~/modules/site/services/data/localize'
import { siteProducts } from '~/modules/site/services/data/products'
import { recordPages } from '~/modules/site/services/sitePage'

export default recordPages(
  siteProducts.map((product) => ({
    path: `/products/${product.slug}`,
    // A function, so that the words are looked up when somebody asks for them, and not once on
    // import.
    describe: () => {
      const { name, headline, description, words } = localizeProduct(product)
      return { title: `${name}: ${headline}`, description, keywords: words }
    },
    open: () => import('./ProductPage').then((file) => <file.ProductPage product={product} />),
    group: 'Products',
    keywords: `${product.slug.replaceAll('-', ' ')} ${product.words}`,
    changes: 'monthly',
    priority: 0.8,
    isInAllLanguages: true,
  })),
)
