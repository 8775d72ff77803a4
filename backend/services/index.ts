/** Services around a seafarer's work: certificates, meeting companies, wages, barges. */

import type { Routes } from '../shared/server.ts'
import { bargeRoutes } from './barges.ts'
import { certificateServices } from './certificateServices.ts'
import { companyEvents } from './companyEvents.ts'
import { wageIndex } from './wageIndex.ts'

export const services = (): Routes[] => [certificateServices(), companyEvents(), wageIndex(), bargeRoutes()]
