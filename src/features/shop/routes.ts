import { openPage } from '@/platform/pageStack'

export const openShop = () => openPage('/pages/home/shop/shop-homepage')
