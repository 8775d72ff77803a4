import { formatDateFilter } from '@/common/dates'

/** "2024-3-5" */
export const plainDate = (time: string): string => formatDateFilter(time).replaceAll('-0', '-')
