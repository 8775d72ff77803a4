/** What a company takes away, after a question. Each answers whether it is gone. */
import { confirm } from '@/common/confirm'
import { toast } from '@/platform/toast'
import { deletePost, deleteShip } from './api'

async function askToDelete(text: string, deed: () => ReturnType<typeof deletePost>): Promise<boolean> {
  const deleted = await confirm({ title: '通知', text, yes: '同意', no: '关闭', deletes: true, deed })
  if (deleted) toast('删除成功', { icon: 'success' })
  return deleted
}

export const askToDeletePost = (id: number) => askToDelete('是否确定删除该职位？', () => deletePost(id))
export const askToDeleteShip = (id: number) =>
  askToDelete('是否确定删除该船舶,删除后所发布的职位将被移除？', () => deleteShip(id))
