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

/** The training classes that still begin, the most important first. Their tags come as JSON text. */
export const getTrainingClasses = () =>
  getProducts<TrainingClassRecord>({
    ...onSale('2'),
    end_time__gte: `${dayText(Date.now())} 00:00:00`,
    content: '',
    ordering: '-weight,-id',
  })
