import { $http } from '@/common/ajax'
import { readList } from '@/common/listReply'

export interface Category {
  id: number
  name: string
  children?: Category[] | null
}

const PATH = '/services/api/knowledge_content/'

/** What stands under a column's name: its headings, each with its items. */
export async function getCategories(name: string): Promise<Category[]> {
  const { rows } = readList<Category>(await $http.get(PATH, { name }))
  return rows.flatMap(({ children }) => children ?? [])
}

/** The ones that many ask for. */
export const getHotCategories = async () => readList<Category>(await $http.get(`${PATH}?is_hot=1`)).rows
