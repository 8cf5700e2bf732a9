import type { FastifyInstance } from 'fastify';
import { neededTextIn } from '../http/fields';
import { Refusal } from '../http/refusals';
import { Solver } from '../recognition/solver';

/** What can't be solved is refused: any other failure would lock the page. */
export function solutionRoute(http: FastifyInstance) {
  const solver = new Solver();
  http.addHook('onClose', async () => solver.close());
  http.post('/v1/solve', async ({ user, body }) => {
    const summary = await solver.solve(user.userId, neededTextIn(body, 'latex', 'missing_latex'));
    if (!summary) throw new Refusal(400, 'no_solution');
    return { summary };
  });
}
