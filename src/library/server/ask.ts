import type { Question } from '../../types/request';
import { askCloudHost } from './cloud-host';
import { askMainServers } from './main-servers';

/** The one road to the platform's servers. Nothing is returned; one of the question's callbacks gets the result. */
export function ask(question: Question): void {
  if (question.to === 'main') askMainServers(question);
  else if (question.to === 'plugin') askCloudHost({ ...question, target: pluginPath(question.target) });
  else askCloudHost(question);
}

function pluginPath(target: string): string {
  const [plugin] = target.split('/');
  return `kestoin/${plugin}/cloud/${target.replace(`${plugin}/`, '')}`;
}
