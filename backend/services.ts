/** Services around a seafarer's work: certificates, visits to companies and job fairs, wages, barges. */
import { certificateServices } from './certificateServices.ts'
import type { Routes } from './server.ts'

export const services = (): Routes => ({
  ...certificateServices(),
})
