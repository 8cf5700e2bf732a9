"""Trains one network in several processes, each with samples of its own. More threads in one process would wait for each other.

MINUTES and RATE change how long and how boldly, CORES in how many processes.
"""
import ctypes, os, tempfile, time
import numpy as np, torch
import torch.distributed as team
import torch.multiprocessing

# Memory that is given back and asked for again with each batch takes most of the time.
for option, value in ((-3, 1 << 30), (-1, 2 << 30), (-2, 1 << 28)):
    ctypes.CDLL('libc.so.6').mallopt(option, value)


def start(train):
    """Calls `train` with a source of random numbers in each process."""
    cores = int(os.environ.get('CORES', 6))
    with tempfile.TemporaryDirectory() as folder:
        torch.multiprocessing.spawn(join, (cores, f'{folder}/meeting', train), cores)


def join(rank, cores, meeting, train):
    torch.set_num_threads(1)
    torch.manual_seed(rank)
    team.init_process_group('gloo', init_method=f'file://{meeting}', rank=rank, world_size=cores)
    train(np.random.default_rng([int(time.time()), rank]))


def learn(net, loss_of_batch, tell, rate):
    """Trains until the time is over. `tell` is called now and then in one process: it saves, and says how well the network does."""
    highest, length = float(os.environ.get('RATE', rate)), 60 * float(os.environ.get('MINUTES', 20))
    rank, cores = team.get_rank(), team.get_world_size()
    optimiser = torch.optim.AdamW(net.parameters(), highest, weight_decay=1e-2)
    began, told, steps, total, part = time.time(), 0, 0, 0.0, 0.0
    while part < 1:
        loss = loss_of_batch()
        optimiser.zero_grad()
        loss.backward()
        # The first process has the clock: all have to stop after the same step.
        clock = torch.tensor([(time.time() - began) / length * cores if rank == 0 else 0.0])
        learned = torch.cat([clock] + [weight.grad.flatten() for weight in net.parameters()])
        team.all_reduce(learned)
        learned /= cores
        part, at = learned[0].item(), 1
        for weight in net.parameters():
            weight.grad.copy_(learned[at:at + weight.numel()].view_as(weight))
            at += weight.numel()
        for group in optimiser.param_groups:
            group['lr'] = highest * min(part / 0.05, 0.5 + 0.5 * np.cos(np.pi * min(part, 1))) + 1e-6
        torch.nn.utils.clip_grad_norm_(net.parameters(), 1.0)
        optimiser.step()
        total, steps = total + loss.item(), steps + 1
        if rank == 0 and (time.time() - began > 120 * (told + 1) or part >= 1):
            told += 1
            print(f'{(time.time() - began) / 60:.0f} minutes, {steps} steps, loss {total / steps:.4f},', tell(), flush=True)
            total, steps = 0.0, 0
