/** The way by which people ask and report something about the product itself, unlike their customers. */
export const productChannel = 'application'

/** For the `or` of a query on tickets. */
export const ofCustomers = `channel.is.null,channel.neq.${productChannel}`
