/**
 * Names two pages by path; opening them is left to importers.
 */
export const findingBoat = '/pages/home/creditEquity/hjwcbd/finding-boat/finding-boat'
/**
 * The same path as `trainingOffer` in the services' `routes`; both must change together.
 */
export const trainingClass = '/pages/home/morvane-pingtai2/yypg-page/yypg-page'
