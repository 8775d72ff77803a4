import { $http } from '@/common/ajax'
import { dayText } from '@/common/dates'
import { getProducts, onSale } from '@/common/publicApi'
import type { TrainingClassRecord } from '@/components/training-class/trainingClass'

export interface Good {
  id: number
  name: string
  /** The path of its picture */
  icon: string
}

export const getGoods = () =>
  $http.get<{ rows?: Good[] }>('/shopping/goods/list', { pageNum: 1, pageSize: 10 }, { noAuth: true })

/** The two most important training classes that still begin. Their tags come as JSON text. */
export const getTrainingClasses = () =>
  getProducts<TrainingClassRecord>({
    limit: 2,
    offset: 0,
    ...onSale('2'),
    end_time__gte: `${dayText(Date.now())} 00:00:00`,
    content: '',
    ordering: '-weight,-id',
  })
